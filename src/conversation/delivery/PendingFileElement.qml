import QtQuick
import Vyn

/// A file that is on its way.
PendingFile {
    required property MessageContent content

    width: Math.min(300, content.widest)
}
