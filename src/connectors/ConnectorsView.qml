import QtQuick
import Vyn

/// The connectors of the signed-in account, or a request to sign in.
SignedInPage {
    id: view

    icon: VynIcon.connectors
    title: qsTr("Sign in to view connectors")

    page: ConnectorBrowser {
        model: view.model
    }
}
