import QtQuick
import Vyn

/// A menu with ways to share a link.
Menu {
    id: menu

    required property string link
    /// The subject of the email.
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
