import QtQuick
import Vyn

/// What the user has to say about the message.
ChatFeedbackSheet {
    required property MessagePages pages

    room: pages.room
    messageId: pages.messageId
    onClosed: destroy()
}
