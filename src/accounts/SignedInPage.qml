import QtQuick
import Vyn

/// A page that is only available after signing in. Until then, it shows a placeholder.
Item {
    id: view

    required property AppStateViewModel model
    /// Shown while nobody is signed in.
    required property string icon
    required property string title
    property alias page: place.sourceComponent

    Loader {
        id: place

        anchors.fill: parent
        active: view.model.signedIn
        focus: true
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
            icon: view.icon
            title: view.title
        }

        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            text: qsTr("Open Vyn OS")
            onClicked: ProgramWindows.open("mainWindow")
        }
    }
}
