import QtQuick
import Vyn

/// The pinned messages of a group, as a page of the chat info. Only the visible rows are created, because
/// there can be hundreds.
RowList {
    id: list

    required property Conversation conversation

    /// Emitted to show this message in the chat.
    signal jumped(string message)

    anchors.fill: parent
    spacing: 0
    rows.leftMargin: Theme.cardInset
    rows.topMargin: Theme.space6
    rows.bottomMargin: Theme.space24
    model: pinned.rows
    Accessible.name: qsTr("Pinned messages")

    PinnedMessagesModel {
        id: pinned

        conversation: list.conversation
    }

    Surface {
        parent: list.rows.contentItem
        z: -1
        width: list.width - 2 * Theme.cardInset
        y: list.rows.originY
        height: list.rows.contentHeight
        visible: list.count > 0
    }

    FailureRow {
        parent: list
        x: Theme.cardInset
        y: Theme.space6
        width: list.width - 2 * x
        message: pinned.error
        onRetried: pinned.load()
    }

    Spinner {
        parent: list
        anchors.horizontalCenter: parent.horizontalCenter
        y: 50
        visible: pinned.loading && pinned.error === ""
    }

    Label {
        parent: list
        y: 50
        width: list.width
        visible: !pinned.loading && pinned.error === "" && list.count === 0
        horizontalAlignment: Text.AlignHCenter
        color: Theme.secondary
        text: qsTr("No pinned messages")
    }

    delegate: ListRow {
        id: row

        required property string messageId
        required property string name
        required property string time
        required property string preview
        required property bool canUnpin

        /// Emitted to open the menu below `control`, or at the mouse if it is null.
        signal menuWanted(Item control)

        x: Theme.cardInset
        width: list.width - 4 * Theme.cardInset
        height: message.height
        Accessible.name: message.text
        Accessible.description: time
        onClicked: list.jumped(messageId)
        onMenuWanted: control => canUnpin && unpin.make(row).openAt(control)

        MessageJumpRow {
            id: message

            messageId: row.messageId
            name: row.name
            time: row.time
            preview: row.preview
            reached: row.reached
            focusPolicy: Qt.NoFocus
            // Screen readers already read the name of the row.
            Accessible.ignored: true
            onClicked: row.clicked()
        }

        Separator {
            width: parent.width
            visible: row.index > 0
        }

        MouseArea {
            anchors.fill: parent
            enabled: row.canUnpin
            acceptedButtons: Qt.RightButton
            onClicked: row.menuWanted(null)
        }

        PopupFactory {
            id: unpin

            Menu {
                MenuItem {
                    text: qsTr("Unpin")
                    icon.name: "pin.slash"
                    enabled: !pinned.busy
                    onTriggered: pinned.unpin(row.messageId)
                }
            }
        }
    }
}
