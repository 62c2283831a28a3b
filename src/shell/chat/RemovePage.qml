import QtQuick
import Vyn

/// Asks before a message is deleted only for the user.
Confirmation {
    required property MessageMenus pages

    title: qsTr("Delete this message for you?")
    action: qsTr("Delete")
    destructive: true
    onAccepted: pages.menu.remove()
}
