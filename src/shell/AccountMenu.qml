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
            menu.wanted = true;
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

    LateView {
        id: menu

        focus: false
        view: "AccountEntries"
        values: ({ model: button.model })
        wanted: false

        Connections {
            target: menu.item

            function onClosed() {
                button.navigation.accountOpen = false;
                menu.wanted = false;
            }

            function onPageWanted(page: string) {
                button.open(page);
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
