import QtQuick
import Vyn

/// When the user wants to be reminded of the message.
ReminderPicker {
    required property MessagePages pages

    room: pages.room
    messageId: pages.messageId
    onClosed: destroy()
}
