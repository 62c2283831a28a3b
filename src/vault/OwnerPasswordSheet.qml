import QtQuick
import Vyn

/// Asks for the password of the computer's user, where the desktop has no dialog for it.
Sheet {
    id: sheet

    signal given(string text)

    title: qsTr("Unlock your Vyn OS Vault")
    onAccepted: given(password.text)

    contentItem: Column {
        spacing: Theme.space14

        Label {
            width: parent.width
            wrapMode: Text.Wrap
            color: Theme.secondary
            text: qsTr("Enter your password for this computer.")
        }

        SecretField {
            id: password

            width: parent.width
            focus: true
            placeholderText: qsTr("Password")
        }
    }

    buttons: [
        Button {
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        },
        Button {
            kind: Button.Accent
            text: qsTr("Unlock")
            onClicked: sheet.accept()
        }
    ]
}
