import QtQuick
import Vyn

/// A message and the replies to it, in a pane beside the chat.
FocusScope {
    id: panel

    required property Conversation conversation
    required property string messageId
    readonly property bool windowActive: Window.active

    signal closed
    /// Emitted to show this message in the chat.
    signal jumped(string message)

    Accessible.role: Accessible.Section
    Accessible.name: qsTr("Replies")
    // Delayed, because the model may immediately emit `ended`, and the creator of the panel isn't connected
    // to it yet.
    Component.onCompleted: Qt.callLater(model.load)
    onWindowActiveChanged: {
        // Don't load while the panel is being created.
        if (windowActive && model.conversation)
            model.load();
    }

    ReplyPanelModel {
        id: model

        conversation: panel.conversation
        messageId: panel.messageId
        onEnded: panel.closed()
    }

    component Messages: DetailCard {
        id: card

        property alias messages: repeater.model

        Repeater {
            id: repeater

            MessageJumpRow {
                width: parent.width
                onClicked: panel.jumped(messageId)
            }
        }
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.panel
    }

    PageColumn {
        anchors.fill: parent
        topMargin: header.height
        spacing: Theme.space14
        topPadding: Theme.space10
        bottomPadding: Theme.space10

        Messages {
            messages: model.parent
        }

        FailureRow {
            width: parent.width
            message: model.loading.error
            onRetried: model.load()
        }

        Messages {
            // Also visible during a reload, because the click that activates the window may be meant for one
            // of the messages.
            visible: !model.loading.failed && model.replies.count > 0
            messages: model.replies
        }

        Item {
            width: parent.width
            height: 42
            visible: model.loading.running && !model.loaded

            Spinner {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 22
            }
        }

        Label {
            id: note

            width: parent.width
            height: implicitHeight + 22
            verticalAlignment: Text.AlignBottom
            visible: model.loaded && !model.loading.failed && model.replies.count === 0
            horizontalAlignment: Text.AlignHCenter
            color: Theme.secondary
            text: qsTr("No replies")
        }

        Label {
            width: parent.width
            visible: model.loaded && !model.loading.failed && model.hasMore
            horizontalAlignment: Text.AlignHCenter
            style: Label.Caption
            color: Theme.secondary
            text: qsTr("Showing the first 100 replies")
        }
    }

    ChatScrollFade {
        anchors.fill: parent
        above: header.height
        surface: Theme.panel
    }

    DetailHeader {
        id: header

        title: qsTr("Replies")
        floating: true

        DetailClose {
            onClicked: panel.closed()
        }
    }
}
