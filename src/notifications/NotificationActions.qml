import QtQuick
import Vyn

/// A menu with actions for all notices.
RoundButton {
    id: button

    required property NotificationInbox inbox

    size: 28
    glass: false
    enabled: !inbox.updating
    text: qsTr("Notification actions")
    icon.name: "ellipsis"
    isOpen: menu.active
    onClicked: {
        menu.active = true;
        menu.item.openUnder(button);
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            endsWithControl: true
            onClosed: menu.active = false

            MenuItem {
                enabled: button.inbox.unread > 0
                text: qsTr("Mark All as Read")
                onTriggered: button.inbox.markAllRead()
            }

            MenuItem {
                enabled: button.inbox.count > 0
                destructive: true
                text: qsTr("Clear All…")
                onTriggered: question.make(button).open()
            }
        }
    }

    PopupFactory {
        id: question

        Confirmation {
            title: qsTr("Clear all saved notifications?")
            text: qsTr("This clears saved notifications on all devices. Messages and requests stay in place.")
            action: qsTr("Clear All")
            destructive: true
            onAccepted: button.inbox.clear()
        }
    }
}
