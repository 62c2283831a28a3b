import QtQuick
import Vyn

/// A file that is being sent, inside a message.
PendingFile {
    required property MessageContent content

    width: Math.min(300, content.widest)
}
