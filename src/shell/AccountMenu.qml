import QtQuick
import Vyn

/// Shows the signed-in account, and opens its menu.
Clickable {
    id: button

    required property AppStateViewModel model
    required property WindowNavigation navigation
    readonly property bool isOpen: navigation.accountOpen
    readonly property bool switching: model.switchingID !== ""

    function open(sheet: string, values: var) {
        late.createObject(button, { view: sheet, values: values }).begin();
    }

    implicitWidth: 36
    implicitHeight: 36
    enabled: !switching
    opacity: 1
    text: qsTr("Account")
    Accessible.description: Tooltip.text
    Tooltip.text: own.waiting ? qsTr("%1 — unread messages in another account").arg(own.ownLabel) : own.ownLabel
    onClicked: navigation.accountOpen = !isOpen
    onIsOpenChanged: {
        if (isOpen) {
            model.startCountingUnread();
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

    // Only the active account receives events. Ask for the unread messages of the others once a minute.
    Timer {
        interval: 60000
        repeat: true
        triggeredOnStart: true
        running: button.Window.active
        onTriggered: button.model.startCountingUnread()
    }

    Component {
        id: late

        LazySheet {}
    }

    LazyView {
        id: menu

        focus: false
        view: "AccountEntries"
        values: ({ model: button.model })
        handlers: ({
            closed: () => {
                button.navigation.accountOpen = false;
                menu.wanted = false;
            },
            pageWanted: page => button.open(page, { model: button.model }),
            updateWanted: () => button.open("SoftwareUpdateSheet", { updates: ProgramUpdates.updates })
        })
        wanted: false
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

            // Overlaps the edge of the picture.
            Dot {
                anchors.top: parent.top
                anchors.right: parent.right
                anchors.margins: -2
                width: 11
                height: 11
                visible: own.waiting
                color: Theme.rail

                Dot {
                    anchors.centerIn: parent
                    width: 7
                    height: 7
                    color: Theme.noticeDot
                }
            }
        }

        Spinner {
            anchors.centerIn: parent
            visible: button.switching
        }
    }
}
