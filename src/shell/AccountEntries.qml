import QtQuick
import Vyn

/// The menu entries about the account: its profile, other accounts, help and settings.
Menu {
    id: entries

    required property AppStateViewModel model

    /// Emitted to open the sheet with this name.
    signal pageWanted(string page)
    /// Emitted to look for updates of the program and to open the sheet about them.
    signal updateWanted

    MenuItem {
        icon.name: VynIcon.profile
        text: qsTr("Profile")
        onTriggered: entries.pageWanted("OwnProfile")
    }

    Menu {
        id: accounts

        title: qsTr("Accounts")
        iconName: VynIcon.people
        onAboutToShow: list.begin(entries.itemAt(1).visualFocus ? Qt.TabFocusReason : Qt.MouseFocusReason)

        AccountList {
            id: list

            implicitWidth: 280 - accounts.leftPadding - accounts.rightPadding
            model: entries.model
            onChosen: id => {
                entries.close();
                entries.model.startSwitch(id);
            }
            onAdding: {
                entries.close();
                entries.model.error = "";
                entries.pageWanted("AddAccountSheet");
            }
            Keys.onLeftPressed: accounts.close()
        }
    }

    MenuSeparator {}

    MenuItem {
        icon.name: VynIcon.help
        text: qsTr("Help and Feedback")
        onTriggered: entries.pageWanted("HelpAndFeedback")
    }

    MenuItem {
        icon.name: VynIcon.settings
        text: qsTr("Settings")
        onTriggered: ProgramWindows.open("settings")
    }

    MenuItem {
        offered: ProgramUpdates.updates
        enabled: ProgramUpdates.updates?.canCheck ?? false
        icon.name: VynIcon.download
        text: qsTr("Check for Updates…")
        onTriggered: {
            ProgramUpdates.updates.check();
            entries.updateWanted();
        }
    }
}
