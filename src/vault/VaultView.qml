import QtQuick
import Vyn

/// The page of the account's vault, for whoever is signed in.
SignedInPage {
    id: view

    icon: "lock"
    title: qsTr("Sign in to open Vault")

    page: PrivateVault {
        model: view.model
    }
}
