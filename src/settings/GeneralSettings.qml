import QtQuick
import Vyn

/// Settings of this computer, which apply to all accounts.
Column {
    id: page

    readonly property bool active: Window.active
    readonly property SoftwareUpdates updates: ProgramUpdates.updates
    /// A newer version is downloaded or installed, but not running yet.
    readonly property bool isReady: updates?.step === SoftwareUpdates.Downloaded
    readonly property bool isInstalled: updates?.step === SoftwareUpdates.Installed

    width: parent ? parent.width : implicitWidth
    spacing: Theme.groupGap
    onActiveChanged: active && login.refresh()

    GeneralSettingsModel {
        id: general
    }

    LoginItem {
        id: login
    }

    Component {
        id: development

        Label {
            style: Label.Callout
            color: Theme.secondary
            text: qsTr("Development")
        }
    }

    Component {
        id: search

        Button {
            enabled: page.updates.canCheck
            text: page.isReady ? qsTr("Install…") : page.isInstalled ? qsTr("Restart…") : qsTr("Check Now")
            onClicked: {
                if (!page.isReady && !page.isInstalled)
                    page.updates.check();
                lookSheet.createObject(page, { values: { updates: page.updates } }).begin();
            }
        }
    }

    Component {
        id: lookSheet

        LazySheet {
            view: "SoftwareUpdateSheet"
        }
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

        FailureText {
            width: parent.width
            height: implicitHeight + 20
            verticalAlignment: Text.AlignVCenter
            style: Label.Callout
            text: login.failed ? qsTr("Couldn’t update Login Items.") : ""
        }

        SettingsRow {
            title: qsTr("Show tray icon")
            detail: general.trayExists ? "" : qsTr("Your desktop shows no tray icons.")

            Switch {
                enabled: general.trayExists
                checked: ComputerSettings.showTrayIcon
                onToggled: ComputerSettings.showTrayIcon = !checked
            }
        }
    }

    SettingsGroup {
        title: qsTr("Software updates")

        SettingsRow {
            title: qsTr("Vyn OS")
            detail: {
                if (page.isReady)
                    return qsTr("Version %1 is ready to install.").arg(page.updates.version);
                if (page.isInstalled)
                    return qsTr("Version %1 is installed. Restart Vyn OS to use it.").arg(page.updates.version);
                return general.version;
            }

            Loader {
                sourceComponent: page.updates ? search : development
            }
        }

        SettingsRow {
            visible: page.updates
            title: qsTr("Automatic updates")
            detail: qsTr("Check for updates and download them in the background.")

            Switch {
                checked: page.updates?.automatic ?? false
                onToggled: page.updates.automatic = !checked
            }
        }
    }

    SettingsGroup {
        title: qsTr("Notifications on this computer")

        SettingsRow {
            title: qsTr("Show chat notifications")
            detail: qsTr("Get alerts for new messages unless the chat is muted.")

            Switch {
                checked: ComputerSettings.showNotifications
                onToggled: ComputerSettings.showNotifications = !checked
            }
        }

        SettingsRow {
            title: qsTr("Play a sound")
            detail: qsTr("Use the default notification sound.")
            enabled: ComputerSettings.showNotifications

            Switch {
                checked: ComputerSettings.playSounds
                onToggled: ComputerSettings.playSounds = !checked
            }
        }
    }
}
