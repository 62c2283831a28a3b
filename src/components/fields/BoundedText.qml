import QtQuick
import QtQuick.Templates as T
import Vyn

/// A text of any length, such as a person's description of themselves. It has a maximum height, and scrolls
/// if it is longer.
Flickable {
    id: scroll

    property alias text: words.text
    readonly property bool isLong: words.implicitHeight > 170

    height: isLong ? 160 : words.implicitHeight
    visible: text !== ""
    contentHeight: words.implicitHeight
    interactive: isLong
    clip: isLong
    boundsBehavior: Flickable.StopAtBounds

    // Always show the scroll bar, because a text that is cut off exactly between two lines looks complete.
    T.ScrollBar.vertical: ScrollBar {
        near: true
    }

    SelectableText {
        id: words

        // Always leave space for the scroll bar. Otherwise, the width would depend on whether the text is
        // long, and the other way round.
        x: scroll.isLong ? 0 : Theme.space6
        width: scroll.width - Theme.space12
        activeFocusOnTab: scroll.isLong
        Keys.forwardTo: ScrollKeys {
            page: scroll
        }
        horizontalAlignment: scroll.isLong ? TextEdit.AlignLeft : TextEdit.AlignHCenter
    }
}
