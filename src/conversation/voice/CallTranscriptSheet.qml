import QtQuick
import Vyn

/// The transcript of a call with an agent.
Sheet {
    id: sheet

    required property Conversation conversation
    required property TranscriptState timeline
    required property string session

    implicitWidth: 480
    implicitHeight: 460
    padding: 0
    topPadding: 0
    mainButton: done

    CallTranscriptModel {
        id: transcript

        conversation: sheet.conversation
        timeline: sheet.timeline
        session: sheet.session
    }

    component Wide: Item {
        id: wide

        property alias text: button.text

        signal clicked

        width: list.width
        height: visible ? button.height + Theme.space16 : 0

        LinkButton {
            id: button

            anchors.horizontalCenter: parent.horizontalCenter
            enabled: !transcript.loading
            onClicked: wide.clicked()
        }
    }

    contentItem: FocusScope {
        focus: true

        Icon {
            id: sign

            x: Theme.space16
            anchors.verticalCenter: done.verticalCenter
            size: 19
            name: "text.quote"
        }

        Label {
            anchors.left: sign.right
            anchors.leftMargin: Theme.space8
            anchors.verticalCenter: done.verticalCenter
            style: Label.Title3
            text: qsTr("Call transcript")
            Accessible.role: Accessible.Heading
        }

        Button {
            id: done

            anchors.top: parent.top
            anchors.right: parent.right
            anchors.margins: Theme.space16
            focus: true
            text: qsTr("Done")
            onClicked: sheet.close()
        }

        Separator {
            id: line

            anchors.top: done.bottom
            anchors.topMargin: Theme.space16
            width: parent.width
        }

        ReadingList {
            id: list

            anchors.top: line.bottom
            anchors.bottom: parent.bottom
            width: parent.width
            topMargin: 22
            bottomMargin: 22
            spacing: Theme.space16
            model: transcript.lines
            Accessible.name: qsTr("Call transcript")

            header: Wide {
                visible: transcript.hasEarlier
                text: qsTr("Load earlier messages")
                onClicked: transcript.loadEarlier()
            }

            footer: Wide {
                visible: transcript.hasLater
                text: qsTr("Load later messages")
                onClicked: transcript.loadLater()
            }

            // The height of the header is only known after the list has set its position.
            Connections {
                target: list.headerItem

                function onHeightChanged() {
                    if (list.contentY <= 0) {
                        list.positionViewAtBeginning();
                        list.contentY = list.originY - list.topMargin;
                    }
                }
            }

            delegate: Column {
                id: said

                required property string speaker
                required property string time
                required property string text
                required property bool beginsRequests

                x: 22
                width: list.width - 2 * x
                spacing: 5
                Accessible.role: Accessible.ListItem
                Accessible.name: speaker + ": " + text

                Separator {
                    width: parent.width
                    visible: said.beginsRequests
                }

                Label {
                    height: implicitHeight + Theme.space10
                    visible: said.beginsRequests
                    verticalAlignment: Text.AlignVCenter
                    style: Label.Headline
                    text: qsTr("Requests and replies")
                }

                Row {
                    spacing: Theme.space8

                    Label {
                        style: Label.Callout
                        font.weight: Font.DemiBold
                        text: said.speaker
                        Accessible.ignored: true
                    }

                    FixedWidthNumber {
                        visible: text !== ""
                        color: Theme.secondary
                        text: said.time
                    }
                }

                SelectableText {
                    width: parent.width
                    text: said.text
                }
            }
        }

        EmptyState {
            anchors.centerIn: list
            visible: list.count === 0
            icon: "waveform"
            title: qsTr("No transcript yet")

            LinkButton {
                anchors.top: parent.bottom
                anchors.topMargin: Theme.space12
                anchors.horizontalCenter: parent.horizontalCenter
                enabled: !transcript.loading
                text: qsTr("Refresh")
                onClicked: transcript.refresh()
            }
        }
    }
}
