import QtQuick
import Vyn

/// A video that is on its way.
PendingVideo {
    required property MessageContent content
}
