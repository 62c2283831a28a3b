import QtQuick
import Vyn

/// The profile of a person, with a button to write to them.
Popover {
    id: popover

    required property ChatStore store
    required property profileSubject subject
    property bool offersMessage: true

    /// Emitted when the chat with the person has been opened.
    signal messaged

    padding: 22
    contentWidth: 228
    onOpened: summary.load()

    contentItem: ProfileSummary {
        id: summary

        // Keeps the focus until the person moves on, because there may be no button, or it may appear late.
        focus: true
        Accessible.role: Accessible.Grouping
        Accessible.name: name
        store: popover.store
        subject: popover.subject
        offersMessage: popover.offersMessage
        onMessaged: {
            popover.close();
            popover.messaged();
        }
    }
}
