import QtQuick
import Vyn

/// Ways to hand a link on.
Menu {
    id: menu

    required property string link
    /// Of the mail that takes it along.
    property string subject

    MenuItem {
        text: qsTr("Copy Link")
        icon.name: "link"
        onTriggered: Clipboard.copy(menu.link)
    }

    MenuItem {
        text: qsTr("Send by Email")
        icon.name: "envelope"
        onTriggered: Qt.openUrlExternally("mailto:?subject=" + encodeURIComponent(menu.subject) + "&body=" + encodeURIComponent(menu.link))
    }
}
