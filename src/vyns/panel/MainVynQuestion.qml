import QtQuick
import Vyn

/// Asks before another agent becomes the user's main one.
Confirmation {
    id: question

    required property VynInfoModel info
    required property managedVyn vyn

    title: qsTr("Make %1 your Main Vyn?").arg(vyn.name)
    text: vyn.hidden ? qsTr("Visibility will change to Contacts. New contacts’ Vyns will connect to this Vyn. Existing connections stay the same.") : qsTr("Your contacts will see this as your Main Vyn. New contacts’ Vyns will connect to it. Existing connections stay the same.")
    action: qsTr("Make Main Vyn")
    onAccepted: info.startMakingMain(vyn.id)
}
