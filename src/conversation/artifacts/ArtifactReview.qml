import QtQuick
import Vyn

/// Asks for confirmation before an artifact's page sends something to the chat.
FocusScope {
    id: review

    required property ArtifactViewer viewer

    implicitHeight: lines.height + 2 * Theme.space16

    // Ignore input for a moment after the buttons have appeared or have got the focus. The click may have
    // been meant for the page, or the person may still be typing into a form without noticing that the focus
    // has left it.
    Timer {
        id: settling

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

        OutcomeText {
            id: question

            width: parent.width
            style: Label.Headline
            maximumLineCount: 2
            elide: Text.ElideRight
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
            height: Math.min(pieces.contentHeight + 2 * Theme.space8, 120)
            radius: Theme.codeRadius
            color: Theme.codeFill

            ListView {
                id: pieces

                readonly property bool overfull: contentHeight > height

                function go(step: real) {
                    contentY = Math.max(originY, Math.min(contentY + step, originY + contentHeight - height));
                }

                anchors.fill: parent
                anchors.margins: Theme.space8
                clip: overfull
                boundsBehavior: Flickable.StopAtBounds
                keyNavigationEnabled: false
                activeFocusOnTab: overfull
                // Everything that is sent has to be readable, so a truncated question is shown again as a
                // whole.
                model: (question.truncated ? review.viewer.wholeQuestion : []).concat(review.viewer.details)
                Accessible.role: Accessible.Grouping
                Accessible.name: qsTr("Details")
                Keys.onUpPressed: go(-19)
                Keys.onDownPressed: go(19)

                ScrollBar.vertical: ScrollBar {
                    parent: pieces.parent
                    anchors.right: parent.right
                    height: parent.height
                    near: true
                }

                delegate: SelectableText {
                    required property string modelData

                    x: Theme.space4
                    width: pieces.width - 2 * x
                    style: Label.Code
                    text: modelData
                }
            }

            FocusRing {
                around: parent.radius
                visible: pieces.activeFocus
            }
        }

        Item {
            width: parent.width
            height: 32
            enabled: !review.viewer.sending

            OutcomeText {
                anchors.verticalCenter: parent.verticalCenter
                width: refusal.x - Theme.space12
                color: Theme.secondary
                maximumLineCount: 2
                elide: Text.ElideRight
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
                onActiveFocusChanged: settling.restart()
                Keys.onPressed: event => {
                    event.accepted = false;
                    if (event.key !== Qt.Key_Space)
                        settling.restart();
                }
                onClicked: {
                    if (settling.running)
                        settling.restart();
                    else
                        review.viewer.submit();
                }
            }
        }
    }
}
