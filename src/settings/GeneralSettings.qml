import QtQuick
import Vyn

/// What holds for this computer, whoever is signed in.
Column {
    id: page

    readonly property bool active: Window.active

    width: parent ? parent.width : implicitWidth
    spacing: Theme.groupGap
    onActiveChanged: active && login.refresh()

    GeneralSettingsModel {
        id: general
    }

    LoginItem {
        id: login
    }

    SettingsGroup {
        title: qsTr("Startup")

        SettingsRow {
            title: qsTr("Open at login")
            detail: qsTr("Start in the background.")

            Switch {
                enabled: !login.busy
                checked: login.selected
                onToggled: login.change(!checked)
            }
        }

        Label {
            width: parent.width
            height: implicitHeight + 20
            visible: login.failed
            verticalAlignment: Text.AlignVCenter
            style: Label.Callout
            color: Theme.red
            wrapMode: Text.Wrap
            text: qsTr("Couldn’t update Login Items.")
        }

        SettingsRow {
            title: qsTr("Show tray icon")
            enabled: general.trayExists

            Switch {
                checked: TrayPreference.shown
                onToggled: TrayPreference.shown = !checked
            }
        }
    }

    SettingsGroup {
        title: qsTr("Software updates")

        SettingsRow {
            title: qsTr("Vyn OS")
            detail: general.version

            Label {
                style: Label.Callout
                color: Theme.secondary
                text: qsTr("Development")
            }
        }
    }

    SettingsGroup {
        title: qsTr("Notifications on this computer")

        SettingsRow {
            title: qsTr("Show chat notifications")
            detail: qsTr("Get alerts for new messages unless the chat is muted.")

            Switch {
                checked: general.alerts
                onToggled: general.alerts = !checked
            }
        }

        SettingsRow {
            title: qsTr("Play a sound")
            detail: qsTr("Use the default notification sound.")
            enabled: general.alerts

            Switch {
                checked: general.sound
                onToggled: general.sound = !checked
            }
        }
    }
}
