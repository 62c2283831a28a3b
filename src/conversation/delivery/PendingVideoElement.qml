import QtQuick
import Vyn

/// A video that is being sent, inside a message.
PendingVideo {
    required property MessageContent content
}
