import QtQuick
import Vyn

/// The settings of the program and of the account.
AppWindow {
    id: window

    required property AppStateViewModel model

    title: qsTr("Settings")
    minimumContentSize: Qt.size(744, 500)
    size: Qt.size(920, 710)

    LazyView {
        anchors.fill: parent
        view: "SettingsView"
        values: ({ model: window.model })
    }
}
