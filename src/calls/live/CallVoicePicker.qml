import QtQuick
import Vyn

/// A row of a card for choosing the voice of an agent in calls, with a preview.
Item {
    id: row

    required property ChatStore store
    /// The agent's assistant id.
    required property string assistant
    readonly property bool known: picker.titles.length > 0

    implicitWidth: 240
    implicitHeight: line.height + (failure.visible ? failure.height + Theme.space10 : 0)
    width: parent ? parent.width : implicitWidth

    CallVoicePickerModel {
        id: picker

        store: row.store
        assistant: row.assistant
    }

    Item {
        id: line

        width: parent.width
        height: 44

        Icon {
            x: 1
            anchors.verticalCenter: parent.verticalCenter
            size: 18
            name: "waveform"
            color: Theme.secondary
        }

        Label {
            id: title

            x: 32
            anchors.verticalCenter: parent.verticalCenter
            text: qsTr("Call voice")
            Accessible.ignored: true
        }

        Row {
            anchors.right: parent.right
            height: parent.height
            spacing: 12

            PopupButton {
                anchors.verticalCenter: parent.verticalCenter
                visible: row.known
                width: Math.min(titleWidth, row.width - title.x - title.width - 44)
                text: title.text
                titles: picker.titles
                currentIndex: picker.choice
                Tooltip.text: picker.description
                onActivated: index => picker.choose(index)
            }

            Clickable {
                id: preview

                anchors.verticalCenter: parent.verticalCenter
                implicitWidth: 20
                implicitHeight: 20
                visible: row.known && picker.hasSample
                text: picker.playing ? qsTr("Stop preview") : qsTr("Preview voice")
                opacity: down ? Theme.pressedOpacity : 1
                Tooltip.text: text
                onClicked: picker.togglePreview()

                contentItem: Icon {
                    size: 20
                    name: picker.playing ? "stop.circle" : "play.circle"
                    color: Theme.secondary
                }

                FocusRing {
                    around: 10
                    visible: preview.visualFocus
                }
            }

            Button {
                anchors.verticalCenter: parent.verticalCenter
                visible: !row.known && picker.loading.failed
                text: qsTr("Retry")
                onClicked: picker.load()
            }

            Spinner {
                anchors.verticalCenter: parent.verticalCenter
                visible: !row.known && !picker.loading.failed
            }
        }
    }

    FailureText {
        id: failure

        y: line.height
        width: parent.width
        style: Label.Callout
        text: picker.previewError
    }
}
