import QtQuick
import Vyn

/// The first messages that a new agent proposes, as buttons. Takes no space without any.
Column {
    id: openings

    required property Conversation conversation
    /// The user can write in this chat.
    property bool offered: true

    signal sent

    // Sending deletes the button that was pressed, so the rest must not be part of its own handler.
    function choose(text: string) {
        if (opening.send(text))
            sent();
    }

    visible: offered && opening.texts.length > 0
    height: visible ? implicitHeight : 0
    spacing: Theme.space6

    OpeningSuggestionsModel {
        id: opening

        conversation: openings.conversation
    }

    Repeater {
        model: opening.texts

        Clickable {
            id: choice

            required property string modelData

            implicitWidth: Math.min(words.implicitWidth + 30, openings.width)
            implicitHeight: words.height + 14
            text: modelData
            opacity: down ? Theme.pressedOpacity : 1
            onClicked: openings.choose(modelData)

            background: Surface {
                material: Surface.Glass
                radius: Math.min(height / 2, Theme.sheetRadius)

                FocusRing {
                    around: parent.radius
                    visible: choice.visualFocus
                }
            }

            contentItem: Item {
                Label {
                    id: words

                    anchors.verticalCenter: parent.verticalCenter
                    x: 15
                    width: parent.width - 30
                    style: Label.Callout
                    font.weight: Font.Medium
                    color: Theme.accent
                    wrapMode: Text.Wrap
                    text: choice.text
                    Accessible.ignored: true
                }
            }
        }
    }
}
