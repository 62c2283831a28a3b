import QtQuick
import Vyn

/// The chats in which the user was mentioned. Each opens at the first mention that they have not seen.
RowList {
    id: list

    required property ChatStore store

    /// Emitted after a chat was opened in the main window.
    signal opened

    model: waiting.mentions
    Accessible.name: qsTr("Mentions")

    WaitingChatsModel {
        id: waiting

        store: list.store
        onOpened: list.opened()
    }

    header: FailureRow {
        height: visible ? implicitHeight : 0
        message: waiting.error
        onRetried: waiting.retry()
    }

    delegate: PanelRow {
        id: row

        required property string id
        required property chat chat
        required property string name
        readonly property bool isOpening: id === waiting.opening

        text: name
        onClicked: waiting.open(index)

        contentItem: Item {
            implicitHeight: 30

            ConversationAvatar {
                id: picture

                anchors.verticalCenter: parent.verticalCenter
                size: 32
                store: list.store
                chat: row.chat
                surface: Theme.popover
            }

            Label {
                anchors.left: picture.right
                anchors.leftMargin: Theme.space10
                anchors.right: sign.left
                anchors.rightMargin: Theme.space10
                anchors.verticalCenter: parent.verticalCenter
                elide: Text.ElideRight
                text: row.name
                Accessible.ignored: true
            }

            Item {
                id: sign

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                width: 16
                height: 16

                Icon {
                    visible: !row.isOpening
                    name: "arrow.up.right"
                    color: Theme.secondary
                }

                Spinner {
                    visible: row.isOpening
                }
            }
        }
    }

    footer: ListFooter {
        loading: waiting.loading
        more: waiting.found?.more ?? false
        keepsButton: true
        emptyTitle: list.count === 0 && waiting.error === "" ? qsTr("No mentions") : ""
        onMoreWanted: waiting.loadMore()
    }
}
