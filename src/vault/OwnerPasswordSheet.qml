import QtQuick
import Vyn

/// Asks for the password of the computer's user until it is correct, if the desktop has no dialog for that.
Sheet {
    id: sheet

    required property VaultStore store
    readonly property bool wanted: store.askingPassword
    readonly property bool wasWrong: store.passwordWasWrong

    title: qsTr("Unlock your Vyn OS Vault")
    onWantedChanged: wanted || close()
    onWasWrongChanged: wasWrong && password.clear()
    onRejected: store.refusePassword()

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
            readOnly: sheet.store.checkingPassword
            placeholderText: qsTr("Password")
            error: sheet.wasWrong ? qsTr("Wrong password. Try again.") : ""
        }
    }

    buttons: [
        Button {
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        },
        Button {
            kind: Button.Accent
            busy: sheet.store.checkingPassword
            text: qsTr("Unlock")
            onClicked: sheet.store.givePassword(password.text)
        }
    ]
}
