import QtQuick
import Vyn

/// The menu of a chat in the list. It uses the state that the row had when the menu was opened.
Menu {
    id: menu

    required property ChatInboxViewModel inbox
    required property chat chat
    required property bool unread
    required property bool pinned
    required property bool muted

    MenuItem {
        text: qsTr("Open in New Window")
        icon.name: "macwindow.badge.plus"
        onTriggered: menu.inbox.openWindow(menu.chat)
    }

    MenuSeparator {}

    MenuItem {
        text: menu.unread ? qsTr("Mark as Read") : qsTr("Mark as Unread")
        icon.name: menu.unread ? "envelope.open" : "envelope"
        onTriggered: menu.unread ? menu.inbox.markRead(menu.chat) : menu.inbox.markUnread(menu.chat)
    }

    MenuItem {
        text: qsTr("Hide Chat")
        icon.name: "eye.slash"
        onTriggered: menu.inbox.hide(menu.chat)
    }

    MenuItem {
        text: menu.pinned ? qsTr("Unpin") : qsTr("Pin")
        icon.name: menu.pinned ? "pin.slash" : "pin"
        onTriggered: menu.inbox.pin(menu.chat)
    }

    MenuItem {
        text: menu.muted ? qsTr("Unmute") : qsTr("Mute")
        icon.name: menu.muted ? "bell" : "bell.slash.fill"
        onTriggered: menu.inbox.mute(menu.chat)
    }
}
