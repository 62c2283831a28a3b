import QtQuick
import Vyn

/// A link to a web address.
Clickable {
    id: link

    required property string address

    implicitWidth: words.x + Math.ceil(words.implicitWidth)
    implicitHeight: words.implicitHeight
    opacity: down ? Theme.pressedOpacity : 1
    text: address
    Tooltip.text: address
    Accessible.role: Accessible.Link

    contentItem: Item {
        Icon {
            anchors.verticalCenter: parent.verticalCenter
            size: 14
            name: "link"
            color: Theme.accent
        }

        Label {
            id: words

            x: 14 + Theme.space6
            width: link.width - x
            color: Theme.accent
            elide: Text.ElideRight
            wrapMode: Text.WrapAnywhere
            maximumLineCount: 2
            text: link.address
        }
    }

    FocusRing {
        around: 4
        visible: link.visualFocus
    }
}
