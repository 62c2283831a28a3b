import QtQuick
import Vyn

/// Asks before a message is deleted for everyone.
Confirmation {
    required property MessageMenus pages
    property bool tickle: false

    title: tickle ? qsTr("Recall tickle?") : qsTr("Recall this message for everyone?")
    action: qsTr("Recall")
    destructive: true
    onAccepted: pages.menu.recall()
}
