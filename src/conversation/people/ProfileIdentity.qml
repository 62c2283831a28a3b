import QtQuick
import Vyn

/// The top of a profile: a large picture, the name and the username.
Column {
    id: identity

    required property string name
    /// The address of the picture.
    property string url
    property string username
    property bool showsVynBadge: false
    property OnlinePresence presence: null
    /// The id of the person whose presence is shown, or empty.
    property string presenceID
    property real onlineDotScale: 1
    /// Shown instead of a person's picture. A group has no presence.
    property Component groupAvatar: null
    /// The colour behind the picture.
    property color surface: Theme.panel

    spacing: Theme.space14
    Accessible.role: Accessible.Grouping
    Accessible.name: name

    Loader {
        anchors.horizontalCenter: parent.horizontalCenter
        sourceComponent: identity.groupAvatar ?? person

        Component {
            id: person

            ProfileAvatar {
                size: 82
                name: identity.name
                url: identity.url
                showsVynBadge: identity.showsVynBadge
                surface: identity.surface

                OnlineDot {
                    x: parent.width - width
                    y: parent.height - height
                    scale: identity.onlineDotScale
                    transformOrigin: Item.TopLeft
                    presence: identity.presence
                    user: identity.presenceID
                    size: parent.size
                    surface: identity.surface
                }
            }
        }
    }

    Column {
        width: parent.width
        spacing: Theme.space4

        SelectableText {
            width: parent.width
            style: Label.Title1
            maximumLineCount: 2
            horizontalAlignment: TextEdit.AlignHCenter
            text: identity.name
            Accessible.role: Accessible.Heading
        }

        SelectableText {
            readonly property string handle: "@" + identity.username

            width: parent.width
            visible: identity.username !== "" && identity.name !== identity.username && identity.name !== handle
            maximumLineCount: 1
            horizontalAlignment: TextEdit.AlignHCenter
            ink: Theme.secondary
            text: handle
        }
    }
}
