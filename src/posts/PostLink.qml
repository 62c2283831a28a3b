import QtQuick
import Vyn

/// A link that opens in the web browser.
Clickable {
    id: link

    required property url address

    implicitWidth: label.implicitWidth
    implicitHeight: label.implicitHeight
    width: parent ? Math.min(implicitWidth, parent.width) : implicitWidth
    opacity: down ? Theme.pressedOpacity : 1
    Accessible.role: Accessible.Link
    Tooltip.text: address
    onClicked: Qt.openUrlExternally(address)

    contentItem: Label {
        id: label

        color: Theme.accent
        wrapMode: Text.Wrap
        maximumLineCount: 2
        elide: Text.ElideRight
        text: link.text
        Accessible.ignored: true
    }

    HoverHandler {
        cursorShape: Qt.PointingHandCursor
    }

    FocusRing {
        around: 4
        visible: link.visualFocus
    }
}
