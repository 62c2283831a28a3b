import QtQuick
import QtQuick.Templates as T
import Vyn

/// What somebody says of themselves. It pushes nothing out of sight: a long text scrolls in its place.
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

    // Lines that are cut off exactly between two look like all there are.
    T.ScrollBar.vertical: ScrollBar {
        near: true
    }

    SelectableText {
        id: words

        // Room for the scroll bar, also without one: whether the text is long depends on its width.
        x: scroll.isLong ? 0 : Theme.space6
        width: scroll.width - Theme.space12
        activeFocusOnTab: scroll.isLong
        Keys.forwardTo: ScrollKeys {
            page: scroll
        }
        horizontalAlignment: scroll.isLong ? TextEdit.AlignLeft : TextEdit.AlignHCenter
    }
}
