import QtQuick
import Vyn

/// The storage that a chat uses, with a menu to clear its cached files.
Item {
    id: row

    required property var chat

    /// Emitted to clear the cached files of this kind, or all of them for -1.
    signal cleared(kind: int)

    width: parent ? parent.width : implicitWidth
    implicitHeight: 46

    Label {
        anchors.left: parent.left
        anchors.right: size.left
        anchors.rightMargin: Theme.space10
        anchors.verticalCenter: parent.verticalCenter
        elide: Text.ElideMiddle
        text: row.chat.name
    }

    FixedWidthNumber {
        id: size

        anchors.right: more.left
        anchors.rightMargin: Theme.space6
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Body
        color: Theme.secondary
        text: row.chat.size
    }

    RoundButton {
        id: more

        anchors.right: parent.right
        anchors.rightMargin: -5
        anchors.verticalCenter: parent.verticalCenter
        size: 28
        glass: false
        icon.name: "ellipsis.circle"
        icon.color: Theme.secondary
        enabled: row.chat.hasCache
        isOpen: menu.item?.visible ?? false
        text: qsTr("Manage %1").arg(row.chat.name)
        onClicked: {
            menu.active = false;
            menu.active = true;
            menu.item.openUnder(more);
        }
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            endsWithControl: true

            MenuItem {
                text: qsTr("Clear Cache…")
                onTriggered: row.cleared(-1)
            }

            MenuSeparator {}

            Repeater {
                model: row.chat.kinds

                MenuItem {
                    required property var modelData

                    text: modelData.title
                    onTriggered: row.cleared(modelData.kind)
                }
            }
        }
    }
}
