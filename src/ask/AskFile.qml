import QtQuick
import Vyn

/// A file that is attached to a question. A click opens its preview.
Rectangle {
    id: tile

    required property var file
    required property string name
    required property string path
    required property bool image
    required property size size
    property bool removable: true

    signal opened
    signal removed

    width: remove.x + remove.width + Theme.space4
    height: open.height + 2 * Theme.space6
    radius: Theme.fileCardRadius
    color: Theme.codeFill
    Accessible.role: Accessible.ListItem
    Accessible.name: name

    Clickable {
        id: open

        x: Theme.space6
        y: Theme.space6
        width: tile.image ? tile.size.width : sheet.width + Theme.space8 + words.width
        height: tile.image ? tile.size.height : 36
        opacity: down ? Theme.pressedOpacity : 1
        text: qsTr("Preview %1").arg(tile.name)
        Tooltip.text: text
        onClicked: tile.opened()

        contentItem: Item {
            LoadedPicture {
                anchors.fill: parent
                visible: tile.image
                radius: 7
                hasBackground: true
                file: tile.image ? tile.path : ""
            }

            Rectangle {
                id: sheet

                width: 36
                height: 36
                radius: 7
                visible: !tile.image
                color: Theme.highlight

                Icon {
                    anchors.centerIn: parent
                    size: 18
                    name: "doc.fill"
                    color: Theme.accent
                }
            }

            Label {
                id: words

                x: 36 + Theme.space8
                width: Math.min(Math.ceil(implicitWidth), 205)
                anchors.verticalCenter: parent.verticalCenter
                visible: !tile.image
                style: Label.Callout
                elide: Text.ElideMiddle
                text: tile.name
                Accessible.ignored: true
            }
        }

        FocusRing {
            around: 7
            visible: open.visualFocus
        }
    }

    RoundButton {
        id: remove

        anchors.left: open.right
        anchors.verticalCenter: parent.verticalCenter
        size: 24
        glass: false
        enabled: tile.removable
        icon.width: 16
        icon.name: "xmark.circle.fill"
        icon.color: Theme.secondary
        text: qsTr("Remove %1").arg(tile.name)
        onClicked: tile.removed()
    }
}
