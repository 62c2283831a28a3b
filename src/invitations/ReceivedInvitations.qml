import QtQuick
import Vyn

/// A sheet with the invitations to groups that the person has received.
Sheet {
    id: sheet

    required property ChatStore store

    implicitWidth: 380
    implicitHeight: 410
    padding: 0
    topPadding: 0
    mainButton: null

    contentItem: FocusScope {
        focus: true

        Label {
            id: title

            x: Theme.space16
            anchors.verticalCenter: done.verticalCenter
            style: Label.Title2
            text: qsTr("Group invitations")
            Accessible.role: Accessible.Heading
        }

        Button {
            id: done

            anchors.right: parent.right
            anchors.rightMargin: Theme.space16
            y: Theme.space16
            focus: true
            text: qsTr("Done")
            onClicked: sheet.close()
        }

        InvitationList {
            y: done.y + done.height + Theme.space6
            height: parent.height - y
            inset: Theme.space16
            flat: true
            store: sheet.store
            onOpened: sheet.close()
        }
    }
}
