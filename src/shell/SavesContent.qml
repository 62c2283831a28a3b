import QtQuick
import Vyn

/// The content of the window with saved messages.
FocusScope {
    id: saves

    required property ChatStore store

    Item {
        id: strip

        width: parent.width
        height: 52

        DragArea {
            anchors.fill: parent
        }

        SegmentedControl {
            id: kinds

            anchors.centerIn: parent
            width: 212
            titles: [qsTr("Chats"), qsTr("Posts")]
            Accessible.name: qsTr("Saves")
            onActivated: index => currentIndex = index
        }

        Item {
            id: actions

            anchors.right: parent.right
            anchors.rightMargin: Theme.space12
            y: Theme.space8
            width: 82
            height: 36
        }
    }

    Separator {
        y: strip.height - 1
        width: parent.width
    }

    Loader {
        anchors.top: strip.bottom
        anchors.bottom: parent.bottom
        width: parent.width
        focus: true
        sourceComponent: kinds.currentIndex === 0 ? chats : posts
    }

    Component {
        id: chats

        SavesList {
            focus: true
            store: saves.store
            toolbar: actions
        }
    }

    Component {
        id: posts

        SavedPostsPage {
            focus: true
            store: saves.store
        }
    }
}
