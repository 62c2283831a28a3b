import QtQuick
import Vyn

/// A text beside the bubbles of a chat.
Label {
    required property ChatTheme theme

    leftPadding: theme.plateSide
    rightPadding: leftPadding
    topPadding: theme.plateTop
    bottomPadding: topPadding - look.extra
    style: Label.Caption
    color: theme.quiet

    TextPlate {
        theme: parent.theme
    }
}
