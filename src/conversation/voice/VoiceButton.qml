import QtQuick
import Vyn

/// Begins a voice message, or a dictation where speech can become text.
RoundButton {
    id: button

    required property ChatVoice voice
    /// The draft is empty: a voice message stands alone.
    required property bool canRecord

    signal recordingWanted
    signal dictationWanted

    glass: false
    size: 30
    icon.width: 20
    icon.name: "mic"
    icon.color: Theme.secondary
    // Somebody speaks in another window.
    enabled: voice.recorder === null
    text: voice.recognises ? qsTr("Voice input") : qsTr("Record voice message")
    onClicked: voice.recognises ? menu.make(button).openUnder(button) : recordingWanted()

    Once {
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
