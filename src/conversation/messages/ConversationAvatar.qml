import QtQuick
import Vyn

/// The picture of a chat: its own, that of the other person, or those of a group's members.
Item {
    id: avatar

    required property ChatStore store
    required property chat chat
    property real size: 40
    /// Marks the pictures of agents with a badge.
    property bool showsVynBadge: false
    /// The colour behind the picture.
    property color surface: Theme.content
    readonly property var tiles: picture.tiles
    /// 0 if the chat has a picture of its own.
    readonly property int count: tiles.length

    implicitWidth: size
    implicitHeight: size

    ConversationAvatarModel {
        id: picture

        store: avatar.store
        chat: avatar.chat
    }

    ProfileAvatar {
        size: avatar.size
        name: picture.name
        url: picture.url
        showsVynBadge: avatar.showsVynBadge
        surface: avatar.surface
        visible: avatar.count === 0
    }

    Rectangle {
        anchors.fill: parent
        visible: avatar.count > 0
        radius: Theme.groupPictureRadius * width
        color: Theme.quaternary

        // Always create the maximum number. Creating them for each chat would be noticeable while the list
        // scrolls.
        Repeater {
            model: 4

            ChatAvatar {
                required property int index
                readonly property var tile: avatar.tiles[index]
                /// The number of pictures in the upper row. Four are shown in two rows of two, and three as
                /// one above two.
                readonly property int above: Math.max(avatar.count - 2, 0)
                readonly property int place: index < above ? index : index - above
                readonly property int inRow: index < above ? above : avatar.count - above
                readonly property real gap: Math.max(avatar.size / 32, 1)

                visible: index < avatar.count
                name: tile?.name ?? ""
                url: tile?.url ?? ""
                size: avatar.count === 1 ? avatar.size : (avatar.size - 3 * gap) / 2
                x: (avatar.size - inRow * (size + gap) + gap) / 2 + place * (size + gap)
                y: above === 0 ? (avatar.size - size) / 2 : index < above ? gap : size + 2 * gap
            }
        }
    }
}
