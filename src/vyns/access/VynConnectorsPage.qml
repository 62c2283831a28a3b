import QtQuick
import Vyn

/// Which of the user's connectors an agent may use.
DetailPage {
    id: page

    required property VynConnectors connectors

    title: qsTr("Connectors")

    VynAccessPage {
        access: page.connectors

        DetailCard {
            visible: page.connectors.services.count > 0
            shadow: false

            Repeater {
                model: page.connectors.services

                SettingsRow {
                    id: service

                    required property int index
                    required property string name
                    required property bool granted

                    title: name

                    Switch {
                        checked: service.granted
                        onToggled: page.connectors.turn(service.index)
                    }
                }
            }
        }
    }
    Column {
        anchors.centerIn: parent
        width: parent.width - 36
        visible: page.connectors.loaded && page.connectors.services.count === 0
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
