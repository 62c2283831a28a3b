import QtQuick
import Vyn

/// Shows whose chats these are, and leads to what concerns the account.
Clickable {
    id: button

    required property AppStateViewModel model
    required property WindowNavigation navigation
    readonly property bool isOpen: navigation.accountOpen
    readonly property bool switching: model.switchingID !== ""

    function open(sheet: string) {
        late.createObject(button, {
            view: sheet,
            values: {
                model: button.model
            }
        }).begin();
    }

    implicitWidth: 36
    implicitHeight: 36
    enabled: !switching
    opacity: 1
    text: qsTr("Account")
    Accessible.description: own.ownLabel
    Tooltip.text: own.ownLabel
    onClicked: navigation.accountOpen = !isOpen
    onIsOpenChanged: {
        if (isOpen) {
            menu.active = true;
            menu.item.openBeside(button);
        } else if (menu.item) {
            menu.item.close();
        }
    }

    AccountListViewModel {
        id: own

        model: button.model
    }

    Component {
        id: late

        LateSheet {}
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            id: entries

            // As large as the rows of the list beside it.
            delegate: MenuItem {
                implicitHeight: 32
                style: Label.Body
                icon.name: (subMenu as Menu)?.iconName ?? ""
            }
            onClosed: {
                button.navigation.accountOpen = false;
                menu.active = false;
            }

            MenuItem {
                implicitHeight: 32
                style: Label.Body
                icon.name: VynIcon.profile
                text: qsTr("Profile")
                onTriggered: button.open("MacProfile")
            }

            Menu {
                id: accounts

                title: qsTr("Accounts")
                iconName: VynIcon.people
                onAboutToShow: list.begin(entries.itemAt(1).visualFocus ? Qt.TabFocusReason : Qt.MouseFocusReason)

                AccountList {
                    id: list

                    implicitWidth: 280 - accounts.leftPadding - accounts.rightPadding
                    model: button.model
                    onChosen: id => {
                        entries.close();
                        button.model.startSwitch(id);
                    }
                    onAdding: {
                        entries.close();
                        button.model.error = "";
                        button.open("AddAccountSheet");
                    }
                    Keys.onLeftPressed: accounts.close()
                }
            }

            MenuSeparator {}

            MenuItem {
                implicitHeight: 32
                style: Label.Body
                icon.name: VynIcon.help
                text: qsTr("Help and Feedback")
                onTriggered: button.open("HelpAndFeedback")
            }

            MenuItem {
                implicitHeight: 32
                style: Label.Body
                icon.name: VynIcon.settings
                text: qsTr("Settings")
                onTriggered: ProgramWindows.open("settings")
            }
        }
    }

    background: Rectangle {
        radius: width / 2
        color: button.hovered || button.isOpen ? Theme.rowSelected : "transparent"

        FocusRing {
            around: parent.radius
            visible: button.visualFocus
        }
    }

    contentItem: Item {
        ChatAvatar {
            anchors.centerIn: parent
            visible: !button.switching
            size: 28
            name: own.ownLabel
            url: own.ownPhoto
        }

        Spinner {
            anchors.centerIn: parent
            visible: button.switching
        }
    }
}
