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

        width: scroll.width - (scroll.isLong ? Theme.space12 : 0)
        activeFocusOnTab: scroll.isLong
        Keys.forwardTo: ScrollKeys {
            page: scroll
        }
        horizontalAlignment: scroll.isLong ? TextEdit.AlignLeft : TextEdit.AlignHCenter
    }
}
