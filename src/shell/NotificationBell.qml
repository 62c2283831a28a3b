import QtQuick
import Vyn

/// Shows that there are new notifications, and opens them.
RailButton {
    id: bell

    required property WindowNavigation navigation

    text: qsTr("Notifications")
    icon.name: "bell"
    selectedIcon: "bell.fill"
    selected: panel.wanted
    Accessible.selected: false
    Accessible.description: waiting.status
    onClicked: panel.wanted = true

    NotificationBellModel {
        id: waiting

        store: bell.navigation.chats
        directory: bell.navigation.directory
    }

    Binding {
        target: waiting.inbox
        property: "shown"
        value: panel.wanted
    }

    Dot {
        anchors.top: parent.top
        anchors.right: parent.right
        anchors.margins: 9
        width: 7
        height: 7
        color: Theme.noticeDot
        visible: waiting.hasActivity
    }

    LazyView {
        id: panel

        view: "NotificationPanel"
        values: ({ store: bell.navigation.chats, directory: bell.navigation.directory, inbox: waiting.inbox })
        handlers: ({
            closed: () => panel.wanted = false,
            chatOpened: () => bell.navigation.revealSelection(),
            requestsWanted: () => bell.navigation.showRequests()
        })
        wanted: false
        onLoaded: item.openBeside(bell)
    }
}
