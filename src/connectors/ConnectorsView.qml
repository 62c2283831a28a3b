import QtQuick
import Vyn

/// The page of the account's connectors, for whoever is signed in.
SignedInPage {
    id: view

    icon: VynIcon.connectors
    title: qsTr("Sign in to view connectors")

    page: ConnectorBrowser {
        model: view.model
    }
}
