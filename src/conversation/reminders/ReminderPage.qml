import QtQuick
import Vyn

/// Opens the sheet to set a reminder for the message.
ReminderPicker {
    required property MessagePages pages

    room: pages.room
    messageId: pages.messageId
    onClosed: destroy()
}
