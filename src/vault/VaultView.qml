import QtQuick
import Vyn

/// The vault of the signed-in account, or a request to sign in.
SignedInPage {
    id: view

    icon: "lock"
    title: qsTr("Sign in to open Vault")

    page: PrivateVault {
        model: view.model
    }
}
