import QtQuick
import Vyn

/// Starts a voice message. If speech can be converted to text, also offers a dictation.
RoundButton {
    id: button

    required property ChatVoice voice
    /// The draft is empty. Otherwise, a voice message can't be recorded.
    required property bool canRecord

    signal recordingWanted
    signal dictationWanted

    glass: false
    size: 30
    icon.width: 20
    icon.name: "mic"
    icon.color: Theme.secondary
    // Disabled while the user is speaking in another window.
    enabled: voice.recorder === null
    text: voice.recognises ? qsTr("Voice input") : qsTr("Record voice message")
    onClicked: voice.recognises ? menu.make(button).openUnder(button) : recordingWanted()

    PopupFactory {
        id: menu

        Menu {
            endsWithControl: true
            gap: 8

            MenuItem {
                icon.name: "text.cursor"
                text: qsTr("Dictate")
                onTriggered: button.dictationWanted()
            }

            MenuItem {
                icon.name: "waveform"
                text: qsTr("Record voice message")
                offered: button.canRecord
                onTriggered: button.recordingWanted()
            }
        }
    }
}
