import QtQuick
import Vyn

/// The permissions that the system gives to the program.
Column {
    id: page

    readonly property bool active: Window.active

    width: parent ? parent.width : implicitWidth
    spacing: 28
    onActiveChanged: active && permissions.refresh()
    Component.onCompleted: permissions.refresh()

    PermissionSettingsModel {
        id: permissions
    }

    SettingsGroup {
        title: qsTr("Attachments")

        Repeater {
            model: permissions.attachments

            PermissionRow {
                onOpened: permissions.openSettings(page)
            }
        }
    }

    SettingsGroup {
        title: qsTr("Calls and messages")

        Repeater {
            model: permissions.calls

            PermissionRow {
                onOpened: permissions.openSettings(page)
            }
        }
    }
}
