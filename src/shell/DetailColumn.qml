import QtQuick
import Vyn

/// The open chat, or a placeholder if there is none. While the sidebar shows the contacts, the selected
/// contact.
FocusScope {
    id: column

    required property ChatStore chats
    required property WindowNavigation navigation

    /// Emitted to reload the chats.
    signal refreshing

    /// Adds text to the message in the composer. Returns false if the user can't write in this chat.
    function write(text: string): bool {
        return (shown.itemAt(0) as ChatScreen)?.write(text) ?? false;
    }

    DragArea {
        width: parent.width
        height: 52
    }

    Loader {
        anchors.centerIn: parent
        active: !column.chats.active && !column.navigation.people
        onLoaded: focus = true

        sourceComponent: Column {
            spacing: Theme.space16

            Icon {
                anchors.horizontalCenter: parent.horizontalCenter
                size: 40
                name: "bubble.left.and.bubble.right"
                color: Theme.tertiary
            }

            Button {
                focus: true
                kind: Button.Glass
                icon.name: "message"
                text: qsTr("New chat")
                onClicked: column.navigation.newChat()
            }
        }
    }

    // Create a new view for each chat, and after each return to another place in the same chat.
    Repeater {
        id: shown

        model: column.chats.active && !column.navigation.people ? [{ conversation: column.chats.active, visit: column.chats.visits.revision }] : []

        ChatScreen {
            required property var modelData
            readonly property bool wantsRequests: column.navigation.joinRequestsWanted && conversation === column.chats.active

            function showRequests() {
                if (!wantsRequests)
                    return;
                column.navigation.joinRequestsWanted = false;
                showJoinRequests();
            }

            anchors.fill: parent
            store: column.chats
            conversation: modelData.conversation
            // When an item with `focus: true` is added, Qt leaves the focus with the item that already has
            // it.
            Component.onCompleted: {
                focus = true;
                showRequests();
            }
            onWantsRequestsChanged: Qt.callLater(showRequests)
        }
    }

    LazyView {
        anchors.fill: parent
        wanted: column.navigation.people
        view: "ContactsColumn"
        values: ({ navigation: column.navigation })
        handlers: ({ refreshing: () => column.refreshing() })
    }
}
