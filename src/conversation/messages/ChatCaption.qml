import QtQuick
import Vyn

/// A text in the chat that isn't in a bubble.
Label {
    required property ChatTheme theme

    leftPadding: theme.plateSide
    rightPadding: leftPadding
    topPadding: theme.plateTop
    bottomPadding: topPadding - look.extra
    style: Label.Caption
    color: theme.secondary

    TextBackground {
        theme: parent.theme
    }
}
