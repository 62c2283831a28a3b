import QtQuick
import Vyn

/// The messages that are pinned in a group, for a page of its panel.
PageColumn {
    id: page

    required property Conversation room

    /// The chat shall show this message.
    signal jumped(string message)

    topPadding: Theme.space6
    bottomPadding: Theme.space24

    PinnedMessagesModel {
        id: pinned

        room: page.room
    }

    FailureRow {
        width: parent.width
        visible: pinned.error !== ""
        message: pinned.error
        onRetried: pinned.load()
    }

    Item {
        width: parent.width
        height: 66
        visible: pinned.loading && pinned.error === ""

        Spinner {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 44
        }
    }

    Label {
        width: parent.width
        height: implicitHeight + 44
        verticalAlignment: Text.AlignBottom
        visible: !pinned.loading && pinned.error === "" && pinned.rows.count === 0
        horizontalAlignment: Text.AlignHCenter
        color: Theme.secondary
        text: qsTr("No pinned messages")
    }

    DetailCard {
        visible: pinned.rows.count > 0

        Repeater {
            model: pinned.rows

            MessageJumpRow {
                id: row

                required property bool canUnpin

                width: parent.width
                onClicked: page.jumped(messageId)
                Keys.onMenuPressed: canUnpin && unpin.openUnder(row)

                MouseArea {
                    anchors.fill: parent
                    enabled: row.canUnpin
                    acceptedButtons: Qt.RightButton
                    onClicked: unpin.popup()
                }

                Menu {
                    id: unpin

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
}
