import QtQuick
import QtQuick.Templates as T
import Vyn

/// A row of a menu, with an icon if `icon.name` is set. The check mark of the selected row is in the icon's
/// place, or at the end if there is an icon.
T.MenuItem {
    id: item

    /// The keyboard shortcut of the same action, as a text.
    property string shortcutText
    property bool destructive: false
    /// Set this to false to remove the row. With `visible` alone, it would leave a gap.
    property bool offered: true
    readonly property string mark: icon.name !== "" ? icon.name : checked ? "checkmark" : ""
    readonly property bool checkedAtEnd: checked && icon.name !== ""
    readonly property int indent: menu?.marked ? 35 : 10

    implicitWidth: leftPadding + title.implicitWidth + (shortcut.visible ? shortcut.width + 24 : 0) + (subMenu || checkedAtEnd ? 24 : 0) + rightPadding
    implicitHeight: 30
    height: offered ? implicitHeight : 0
    visible: offered
    leftPadding: mirrored ? 10 : indent
    rightPadding: mirrored ? indent : 10
    focusPolicy: Qt.TabFocus
    hoverEnabled: menu?.pointing ?? true
    opacity: enabled ? 1 : Theme.disabledOpacity
    Accessible.description: checked ? qsTr("Selected") : ""
    // While text is being typed to select a row, the space is a part of it.
    Keys.onSpacePressed: event => event.accepted = menu?.type(" ") ?? false

    contentItem: Item {
        LayoutMirroring.enabled: item.mirrored
        LayoutMirroring.childrenInherit: true

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            anchors.left: parent.left
            anchors.leftMargin: 9 - item.indent
            size: 17
            visible: name !== ""
            name: item.mark
            color: item.destructive ? Theme.red : Theme.secondary
        }

        Label {
            id: title

            anchors.verticalCenter: parent.verticalCenter
            anchors.left: parent.left
            width: Math.min(implicitWidth, parent.width)
            style: Label.Callout
            elide: Text.ElideRight
            color: item.destructive ? Theme.red : Theme.ink
            text: item.text
        }

        Label {
            id: shortcut

            anchors.verticalCenter: parent.verticalCenter
            anchors.right: parent.right
            visible: text !== ""
            style: Label.Footnote
            color: Theme.tertiary
            text: item.shortcutText
        }

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            anchors.right: parent.right
            // The arrow has an empty margin in its icon.
            anchors.rightMargin: -2
            visible: item.subMenu !== null
            size: 13
            name: "chevron.right"
            mirrored: item.mirrored
            color: Theme.secondary
        }

        Icon {
            anchors.verticalCenter: parent.verticalCenter
            anchors.right: parent.right
            visible: item.checkedAtEnd
            name: "checkmark"
            color: Theme.accent
        }
    }

    background: Rectangle {
        radius: Theme.menuRowRadius
        color: item.highlighted && item.enabled ? Theme.menuRowHover : "transparent"
    }
}
