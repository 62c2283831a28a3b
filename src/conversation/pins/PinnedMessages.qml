import QtQuick
import QtQuick.Templates as T
import Vyn

/// The messages that are pinned in a group, for a page of its panel. Only the rows in view exist: there can be
/// hundreds.
ListView {
    id: list

    required property Conversation room

    /// The chat shall show this message.
    signal jumped(string message)

    anchors.fill: parent
    leftMargin: Theme.cardInset
    topMargin: Theme.space6
    bottomMargin: Theme.space24
    boundsBehavior: Flickable.StopAtBounds
    interactive: contentHeight + topMargin + bottomMargin > height
    clip: true
    model: pinned.rows
    Accessible.role: Accessible.List
    Accessible.name: qsTr("Pinned messages")

    T.ScrollBar.vertical: ScrollBar {}

    PinnedMessagesModel {
        id: pinned

        room: list.room
    }

    Surface {
        parent: list.contentItem
        z: -1
        width: list.width - 2 * Theme.cardInset
        y: list.originY
        height: list.contentHeight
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

    delegate: MessageJumpRow {
        id: row

        required property int index
        required property bool canUnpin

        x: Theme.cardInset
        width: list.width - 4 * Theme.cardInset
        onClicked: list.jumped(messageId)
        onActiveFocusChanged: activeFocus && list.positionViewAtIndex(index, ListView.Contain)
        Keys.onMenuPressed: canUnpin && unpin.createObject(row).openUnder(row)

        Separator {
            width: parent.width
            visible: row.index > 0
        }

        MouseArea {
            anchors.fill: parent
            enabled: row.canUnpin
            acceptedButtons: Qt.RightButton
            onClicked: unpin.createObject(row).popup()
        }

        Component {
            id: unpin

            Menu {
                onClosed: destroy()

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
