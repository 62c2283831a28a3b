import QtQuick
import Vyn

/// Opens the sheet for feedback about the message.
ChatFeedbackSheet {
    required property MessagePages pages

    room: pages.room
    messageId: pages.messageId
    onClosed: destroy()
}
