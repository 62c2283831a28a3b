import QtQuick
import Vyn

/// A link to an image on the web. The image isn't loaded here; a click opens it in the browser.
Clickable {
    id: link

    required property string url
    required property string alt
    property color ink: Theme.accent

    height: implicitHeight
    implicitWidth: 22 + Math.ceil(label.implicitWidth)
    implicitHeight: label.implicitHeight
    opacity: down ? Theme.pressedOpacity : 1
    text: alt || qsTr("Image")
    Accessible.role: Accessible.Link

    contentItem: Item {
        Icon {
            anchors.verticalCenter: parent.verticalCenter
            name: "photo"
            color: link.ink
        }

        Label {
            id: label

            x: 22
            width: parent.width - x
            color: link.ink
            font.underline: true
            elide: Text.ElideRight
            text: link.text
        }
    }

    FocusRing {
        around: 4
        visible: link.visualFocus
    }
}
