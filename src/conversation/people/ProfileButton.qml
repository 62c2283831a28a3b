import QtQuick
import Vyn

/// Covers a person's picture, and opens their profile card beside it.
Clickable {
    id: button

    required property ChatStore store
    required property profileSubject subject
    /// The card has a button to write to the person.
    property bool offersMessage: true

    /// Emitted when the chat with the person has been opened.
    signal messaged

    text: qsTr("View profile of %1").arg(subject.name)
    onClicked: card.make(button).openBeside(button)

    FocusRing {
        around: button.height / 2
        visible: button.visualFocus
    }

    PopupFactory {
        id: card

        ProfilePopover {
            store: button.store
            subject: button.subject
            offersMessage: button.offersMessage
            onMessaged: button.messaged()
        }
    }
}
