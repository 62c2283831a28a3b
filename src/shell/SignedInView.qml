import QtQuick
import Vyn

/// Tells who is signed in, and leads to the other accounts.
FocusScope {
    id: view

    required property AppStateViewModel model

    implicitWidth: 1040
    implicitHeight: 720

    AddAccountSheet {
        id: sheet

        model: view.model
    }

    Column {
        anchors.centerIn: parent
        spacing: Theme.space16

        AccountList {
            focus: true
            model: view.model
            onChosen: id => view.model.startSwitch(id)
            onAdding: sheet.open()
        }

        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            text: qsTr("Sign out")
            onClicked: view.model.startSignOut()
        }

        Label {
            width: parent.width
            wrapMode: Text.Wrap
            horizontalAlignment: Text.AlignHCenter
            color: Theme.red
            text: view.model.accountError
        }
    }
}
