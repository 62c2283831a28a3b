import QtQuick
import Vyn

/// The account's sign-in methods, and buttons to change them.
PageColumn {
    id: view

    required property AppStateViewModel model
    /// The account is an agent, which can't have a phone number here.
    required property bool isVyn

    signal passwordWanted
    signal signOutWanted

    inset: 22
    bottomPadding: 22

    AccountSecurity {
        id: security

        app: view.model
    }

    PhoneEditor {
        id: phone

        security: security
    }

    Confirmation {
        id: question

        title: qsTr("Remove %1 from this account?").arg(security.phone === "" ? qsTr("Phone") : security.phone)
        action: qsTr("Remove Phone")
        destructive: true
        onAccepted: security.remove()
    }

    DetailCard {
        shadow: false
        visible: security.loaded
        enabled: !security.busy

        DetailRow {
            visible: security.email !== ""
            title: qsTr("Email")
            value: security.email
        }

        DetailAction {
            visible: !view.isVyn
            text: security.phone === "" || security.phoneVerified ? qsTr("Phone") : qsTr("Verify Phone")
            value: security.phone === "" ? qsTr("Add") : security.phone
            next: true
            onClicked: phone.open()
        }

        DetailAction {
            visible: !view.isVyn && security.canRemove
            icon.name: "phone.down"
            text: qsTr("Remove Phone")
            destructive: true
            onClicked: question.open()
        }

        DetailAction {
            icon.name: "key"
            text: security.hasPassword ? qsTr("Change Password") : qsTr("Set Password")
            next: true
            onClicked: view.passwordWanted()
        }
    }

    DetailCard {
        shadow: false
        visible: security.methods !== ""

        DetailRow {
            title: qsTr("Sign-in methods")
            value: security.methods
        }
    }

    Spinner {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: security.busy
    }

    FailureRow {
        visible: message !== "" && !phone.visible
        message: security.failure
        onRetried: security.load()
    }

    DetailCard {
        shadow: false
        enabled: !security.busy

        DetailAction {
            icon.name: "rectangle.portrait.and.arrow.right"
            text: qsTr("Sign out")
            destructive: true
            onClicked: view.signOutWanted()
        }
    }
}
