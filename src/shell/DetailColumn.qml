import QtQuick
import Vyn

/// The open chat, or a quiet place where it will be. While the sidebar shows contacts, one of these.
FocusScope {
    id: column

    required property ChatStore chats
    required property WindowNavigation navigation

    /// The chats are wanted anew.
    signal refreshing

    /// Goes on with the message in the open chat. False where none can be written.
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

    // Each chat, and each return to another place in the same one, gets a view of its own.
    Repeater {
        id: shown

        model: column.chats.active && !column.navigation.people ? [{ room: column.chats.active, visit: column.chats.visits.revision }] : []

        ChatScreen {
            required property var modelData

            anchors.fill: parent
            store: column.chats
            room: modelData.room
            // Qt leaves the keyboard with what had it when an item joins that wants it, too.
            Component.onCompleted: focus = true
        }
    }

    LateView {
        anchors.fill: parent
        wanted: column.navigation.people
        view: "ContactsColumn"
        values: ({ navigation: column.navigation })
        handlers: ({ refreshing: () => column.refreshing() })
    }
}
