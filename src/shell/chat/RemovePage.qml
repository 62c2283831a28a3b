import QtQuick
import Vyn

/// Asks before the message goes from the user's own chat.
Confirmation {
    required property MessageMenus pages

    title: qsTr("Delete this message for you?")
    action: qsTr("Delete")
    destructive: true
    onAccepted: pages.menu.remove()
    onClosed: destroy()
}
