import QtQuick
import Vyn

/// Who somebody is. The user can write to them from here.
Popover {
    id: popover

    required property ChatStore store
    required property profileSubject subject
    property bool offersMessage: true

    /// The chat with them is open.
    signal messaged

    padding: 22
    contentWidth: 228
    onOpened: summary.load()

    contentItem: ProfileSummary {
        id: summary

        // It keeps the keyboard until the person goes on: there may be no button, or a late one.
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
