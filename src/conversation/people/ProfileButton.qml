import QtQuick
import Vyn

/// Lies over somebody's picture and opens their card beside it.
Clickable {
    id: button

    required property ChatStore store
    required property profileSubject subject
    /// The user can write to them from the card.
    property bool offersMessage: true

    /// The chat with them is open.
    signal messaged

    text: qsTr("View profile of %1").arg(subject.name)
    onClicked: card.make(button).openBeside(button)

    FocusRing {
        around: button.height / 2
        visible: button.visualFocus
    }

    Once {
        id: card

        ProfilePopover {
            store: button.store
            subject: button.subject
            offersMessage: button.offersMessage
            onMessaged: button.messaged()
        }
    }
}
