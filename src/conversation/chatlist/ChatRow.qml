import QtQuick
import Vyn

/// A chat in the sidebar's list.
ListRow {
    id: row

    required property ChatInboxViewModel inbox
    required property chat chat
    /// A line separates this row from the pinned ones above.
    required property bool followsPinned
    readonly property real above: followsPinned ? 11 : 0
    /// Opens the chat even if its row moves away just before a click. Otherwise, the person would go on to
    /// write in the previous chat.
    readonly property bool takesMissedClicks: true
    /// See `Clickable`. The list reuses rows for other chats.
    readonly property string actsOn: model.chatId
    readonly property alias content: model
    readonly property alias picture: avatar
    readonly property color surface: Qt.tint(Theme.sidebar, background.color)

    /// Emitted to open the menu below `control`, or at the mouse if it is null.
    signal menuWanted(Item control)
    signal profileWanted

    implicitHeight: above + 68
    padding: 16
    topPadding: above + 14
    bottomPadding: 14
    topInset: above + 8
    bottomInset: 8
    leftInset: 10
    rightInset: 10
    Accessible.name: model.summary
    Accessible.description: model.pinned ? qsTr("Pinned") : ""
    Accessible.selectable: true
    Accessible.selected: model.active

    ChatRowModel {
        id: model

        inbox: row.inbox
        chat: row.chat
    }

    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.RightButton
        onPressed: row.menuWanted(null)
    }

    FileDrop {
        anchors.fill: parent
        anchors.topMargin: row.above
        enabled: model.takesFiles
        place: model
        onDropped: files => row.inbox.drop(row.chat, files)
    }

    Separator {
        x: 16
        y: 5
        width: parent.width - 32
        visible: row.followsPinned
    }

    background: Rectangle {
        radius: Theme.chatRowRadius
        color: model.active ? Theme.chatOpen : model.pinned ? Theme.chatPinned : "transparent"

        Rectangle {
            anchors.fill: parent
            radius: parent.radius
            visible: row.hovered && !model.active
            color: Theme.rowHover
        }

        FocusRing {
            around: parent.radius
            visible: row.reached
        }
    }

    contentItem: Item {

        ConversationAvatar {
            id: avatar

            anchors.left: parent.left
            store: row.inbox.chats
            chat: row.chat
            showsVynBadge: model.agent
            surface: row.surface
            // Disabled, so that Qt doesn't look for the mouse in it.
            enabled: false
        }

        MouseArea {
            anchors.fill: avatar
            onClicked: row.profileWanted()
        }

        OnlineDot {
            anchors.right: avatar.right
            anchors.bottom: avatar.bottom
            presence: row.inbox.chats.presence
            user: model.peer
            visible: user !== ""
            size: avatar.size
            surface: row.surface
        }

        Item {
            id: lines

            anchors.left: avatar.right
            anchors.leftMargin: Theme.space10
            anchors.right: parent.right
            height: parent.height
            // Only the icon for an unsent message reacts to the mouse.
            enabled: model.failedSend

            Label {
                id: name

                anchors.left: parent.left
                anchors.baseline: parent.top
                anchors.baselineOffset: 14
                width: parent.width - (time.text === "" ? 0 : time.width + 5)
                style: model.unread ? Label.Headline : Label.Body
                font.weight: model.unread ? Font.DemiBold : Font.Medium
                elide: Text.ElideRight
                maximumLineCount: 1
                text: model.name
                Accessible.ignored: true
            }

            Label {
                id: time

                anchors.right: parent.right
                anchors.baseline: name.baseline
                style: Label.Caption
                color: Theme.secondary
                text: model.time
                Accessible.ignored: true
            }

            Row {
                id: signs

                anchors.left: parent.left
                anchors.verticalCenter: parent.bottom
                anchors.verticalCenterOffset: -9
                spacing: 5

                // Becomes visible together with the row, so that the layout is calculated again. The layout
                // isn't notified if an icon was hidden while the row was waiting to be reused.
                Item {}

                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: model.failedSend
                    size: 13
                    name: "exclamationmark.circle.fill"
                    color: Theme.red
                    Tooltip.text: qsTr("Unsent message")
                }

                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: model.group
                    size: 13
                    name: "person.2.fill"
                    color: Theme.secondary
                }

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: model.draft && !model.typing
                    style: Label.Callout
                    font.weight: Font.Medium
                    color: Theme.orange
                    text: qsTr("Draft")
                    Accessible.ignored: true
                }
            }

            HighlightedLabel {
                readonly property int before: signs.width > 0 ? signs.width + 5 : 0
                readonly property int after: state.width > 0 ? state.width + 5 : 0

                x: before
                // The position doesn't depend on the letters, and is in whole pixels because the text is
                // drawn as a picture.
                y: Math.round(name.anchors.baselineOffset + 21.5 - baselineOffset)
                width: parent.width - before - after
                style: Label.Callout
                color: model.typing ? Theme.accent : Theme.secondary
                text: model.typing ? qsTr("typing…") : model.text
                Accessible.ignored: true
            }

            Row {
                id: state

                anchors.right: parent.right
                anchors.verticalCenter: signs.verticalCenter
                spacing: 5

                Item {} // as above

                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: model.muted
                    size: 13
                    name: "bell.slash.fill"
                    color: Theme.secondary
                }

                CountBadge {
                    visible: count > 0 && !model.muted
                    count: model.unreadCount
                }

                Dot {
                    anchors.verticalCenter: parent.verticalCenter
                    visible: model.muted && model.unreadCount > 0
                    color: Theme.secondary
                }

                Dot {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 9
                    height: 9
                    visible: model.markedUnread && model.unreadCount === 0
                }
            }
        }
    }
}
