import QtQuick
import Vyn

/// The page of the account's connectors, for whoever is signed in.
Item {
    id: view

    required property AppStateViewModel model

    Loader {
        anchors.fill: parent
        active: view.model.signedIn
        focus: true

        sourceComponent: ConnectorBrowser {
            model: view.model
        }
    }

    Row {
        anchors.centerIn: parent
        visible: !view.model.signedIn && view.model.restoring
        spacing: Theme.space8

        Spinner {}

        Label {
            color: Theme.secondary
            text: qsTr("Loading account…")
        }
    }

    Column {
        anchors.centerIn: parent
        width: parent.width - 2 * Theme.pageMargin
        visible: !view.model.signedIn && !view.model.restoring
        spacing: Theme.space16

        EmptyState {
            width: parent.width
            icon: VynIcon.connectors
            title: qsTr("Sign in to view connectors")
        }

        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            text: qsTr("Open Vyn OS")
            onClicked: ProgramWindows.open("mainWindow")
        }
    }
}
