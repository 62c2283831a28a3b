import QtQuick
import Vyn

/// The page for choosing which of the user's connectors an agent may use.
VynPage {
    id: page

    required property ChatStore store
    readonly property VynConnectors connectors: info.connectors
    readonly property int count: connectors?.services.count ?? 0
    readonly property bool active: Window.active

    title: qsTr("Connectors")
    // The user may have connected a service in the settings window.
    onActiveChanged: active && nothing.visible && connectors.retry()

    VynAccessPage {
        access: page.connectors

        DetailCard {
            visible: page.count > 0
            shadow: false

            Repeater {
                model: page.connectors?.services ?? null

                SettingsRow {
                    id: service

                    required property int index
                    required property string name
                    required property bool granted

                    title: name

                    Switch {
                        checked: service.granted
                        onToggled: page.connectors.toggleConnector(service.index)
                    }
                }
            }
        }
    }

    Column {
        id: nothing

        anchors.centerIn: parent
        width: parent.width - 36
        visible: page.count === 0 && (page.connectors?.loaded ?? false)
        spacing: Theme.space16

        EmptyState {
            width: parent.width
            icon: "link"
            title: qsTr("No connectors available")
            description: qsTr("Connect a service in Settings.")
        }

        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            text: qsTr("Open Settings")
            onClicked: ProgramWindows.openSettings("connectors")
        }
    }
}
