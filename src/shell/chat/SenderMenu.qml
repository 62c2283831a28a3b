import QtQuick
import Vyn

/// The context menu of a sender's picture, if the sender can be nudged.
Menu {
    id: menu

    required property MessageMenus pages

    onClosed: destroy()

    MenuItem {
        text: qsTr("View Profile")
        icon.name: "vyn-symbol-person-circle"
        onTriggered: menu.pages.open("ProfilePage", {})
    }

    MenuItem {
        text: qsTr("Tickle")
        icon.name: "hand.raised"
        enabled: menu.pages.tickle.possible()
        onTriggered: menu.pages.tickle.send()
    }
}
