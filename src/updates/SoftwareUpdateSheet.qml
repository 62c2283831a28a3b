import QtQuick
import Vyn

/// Shows the progress of an update, from the running search to the restart of the program.
Sheet {
    id: sheet

    required property SoftwareUpdates updates
    readonly property string news: {
        switch (updates.step) {
        case SoftwareUpdates.Checking:
            return qsTr("Checking for updates…");
        case SoftwareUpdates.UpToDate:
            return qsTr("Vyn OS is up to date.");
        case SoftwareUpdates.Downloading:
            return qsTr("Downloading version %1…").arg(updates.version);
        case SoftwareUpdates.Downloaded:
            return qsTr("Version %1 is ready to install.").arg(updates.version);
        case SoftwareUpdates.Installing:
            return qsTr("Installing version %1…").arg(updates.version);
        case SoftwareUpdates.Installed:
            return qsTr("Version %1 is installed. Restart Vyn OS to use it.").arg(updates.version);
        default:
            return "";
        }
    }

    title: qsTr("Software update")

    contentItem: SheetText {
        id: words

        text: sheet.updates.error !== "" ? sheet.updates.error : sheet.news

        Announcement {
            text: words.text
        }
    }

    buttons: [
        Button {
            visible: sheet.updates.step !== SoftwareUpdates.UpToDate
            text: qsTr("Close")
            onClicked: sheet.close()
        },
        Button {
            kind: Button.Main
            focus: true
            busy: !sheet.updates.canCheck
            text: {
                switch (sheet.updates.step) {
                case SoftwareUpdates.Downloaded:
                case SoftwareUpdates.Installing:
                    return qsTr("Install");
                case SoftwareUpdates.Installed:
                    return qsTr("Restart");
                case SoftwareUpdates.UpToDate:
                    return qsTr("OK");
                default:
                    return qsTr("Try Again");
                }
            }
            onClicked: {
                switch (sheet.updates.step) {
                case SoftwareUpdates.Downloaded:
                    return sheet.updates.install();
                case SoftwareUpdates.Installed:
                    return sheet.updates.restart();
                case SoftwareUpdates.UpToDate:
                    return sheet.close();
                default:
                    return sheet.updates.check();
                }
            }
        }
    ]
}
