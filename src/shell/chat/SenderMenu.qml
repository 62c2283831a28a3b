import QtQuick
import Vyn

/// The menu of who wrote a message, if they can be nudged.
Menu {
    id: menu

    required property MessageMenus pages

    onClosed: destroy()

    MenuItem {
        text: qsTr("View Profile")
        icon.name: "vyn-symbol-person-circle"
        onTriggered: menu.pages.open("Profile", {})
    }

    MenuItem {
        text: qsTr("Tickle")
        icon.name: "hand.raised"
        enabled: menu.pages.tickle.possible()
        onTriggered: menu.pages.tickle.send()
    }
}
