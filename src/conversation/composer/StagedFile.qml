import QtQuick
import Vyn

/// A file that is attached to the draft.
Rectangle {
    id: chip

    required property string name
    required property string path
    required property bool image
    /// The file has a preview picture.
    required property bool visual
    required property bool editable

    signal opened
    signal editWanted
    signal removed

    implicitWidth: buttons.x + buttons.width + Theme.space8
    implicitHeight: 44
    radius: Theme.menuRadius
    color: Theme.codeFill
    Accessible.role: Accessible.ListItem
    Accessible.name: name

    Clickable {
        id: preview

        x: Theme.space4
        anchors.verticalCenter: parent.verticalCenter
        implicitWidth: label.x + label.width
        implicitHeight: 36
        opacity: down ? Theme.pressedOpacity : 1
        text: qsTr("Preview %1").arg(chip.name)
        Tooltip.text: text
        onClicked: chip.opened()

        contentItem: Item {
            Rectangle {
                width: 36
                height: 36
                radius: 7
                visible: !picture.loaded
                color: Theme.highlight

                Icon {
                    anchors.centerIn: parent
                    size: 18
                    name: chip.image ? "photo" : "doc.fill"
                    color: Theme.accent
                }
            }

            LoadedPicture {
                id: picture

                width: 36
                height: 36
                radius: 7
                hasBackground: true
                file: chip.visual ? chip.path : ""
            }

            Label {
                id: label

                x: 36 + Theme.space8
                width: Math.min(Math.ceil(implicitWidth), 156)
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                elide: Text.ElideMiddle
                text: chip.name
                Accessible.ignored: true
            }
        }

        FocusRing {
            around: 7
            visible: preview.visualFocus
        }
    }

    Row {
        id: buttons

        anchors.left: preview.right
        anchors.leftMargin: Theme.space4
        anchors.verticalCenter: parent.verticalCenter

        RoundButton {
            glass: false
            size: 24
            visible: chip.editable
            icon.width: 14
            icon.name: "pencil"
            icon.color: Theme.secondary
            text: qsTr("Edit photo")
            onClicked: chip.editWanted()
        }

        RoundButton {
            glass: false
            size: 24
            icon.width: 14
            icon.name: "xmark.circle.fill"
            icon.color: Theme.secondary
            text: qsTr("Remove %1").arg(chip.name)
            onClicked: chip.removed()
        }
    }
}
