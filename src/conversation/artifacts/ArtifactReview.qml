import QtQuick
import Vyn

/// What an artifact's page wants to send into the chat. Only the person sends it.
FocusScope {
    id: review

    required property ArtifactViewer viewer

    implicitHeight: lines.height + 2 * Theme.space16

    // What was meant for the page, which lay here a moment ago, agrees to nothing.
    Timer {
        id: appearing

        running: true
        interval: 600
    }

    Separator {
        width: parent.width
    }

    Column {
        id: lines

        x: Theme.space16
        y: Theme.space16
        width: parent.width - 2 * x
        spacing: Theme.space8

        Label {
            width: parent.width
            style: Label.Headline
            maximumLineCount: 2
            elide: Text.ElideRight
            wrapMode: Text.Wrap
            text: review.viewer.question
        }

        Label {
            width: parent.width
            color: Theme.secondary
            wrapMode: Text.Wrap
            text: review.viewer.audience
        }

        Rectangle {
            width: parent.width
            height: Math.min(data.height + 2 * Theme.space8, 120)
            radius: Theme.codeRadius
            color: Theme.codeFill

            Flickable {
                id: area

                anchors.fill: parent
                anchors.margins: Theme.space8
                contentHeight: data.height
                clip: contentHeight > height
                boundsBehavior: Flickable.StopAtBounds
                activeFocusOnTab: contentHeight > height
                ScrollBar.vertical: ScrollBar {
                    parent: area.parent
                    anchors.right: parent.right
                    height: parent.height
                    near: true
                }
                Accessible.role: Accessible.Grouping
                Accessible.name: qsTr("Details")
                Keys.onUpPressed: contentY = Math.max(contentY - 19, 0)
                Keys.onDownPressed: contentY = Math.min(contentY + 19, contentHeight - height)

                SelectableText {
                    id: data

                    x: Theme.space4
                    width: area.width - 2 * x
                    style: Label.Code
                    text: review.viewer.details
                }
            }

            FocusRing {
                around: parent.radius
                visible: area.activeFocus
            }
        }

        Item {
            width: parent.width
            height: 32
            enabled: !review.viewer.sending

            Label {
                anchors.verticalCenter: parent.verticalCenter
                width: refusal.x - Theme.space12
                color: Theme.secondary
                maximumLineCount: 2
                elide: Text.ElideRight
                wrapMode: Text.Wrap
                text: review.viewer.error
            }

            Button {
                id: refusal

                anchors.right: consent.left
                anchors.rightMargin: Theme.space8
                text: qsTr("Cancel")
                onClicked: review.viewer.cancel()
            }

            Button {
                id: consent

                anchors.right: parent.right
                kind: Button.Accent
                text: review.viewer.error === "" ? qsTr("Send") : qsTr("Retry")
                onClicked: {
                    if (!appearing.running)
                        review.viewer.submit();
                }
            }
        }
    }
}
