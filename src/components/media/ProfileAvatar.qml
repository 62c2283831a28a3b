import QtQuick
import Vyn

/// The picture of a person or an agent. Agents can have a badge.
ChatAvatar {
    id: avatar

    property bool showsVynBadge: false
    /// The colour behind the picture.
    property color surface: Theme.content

    Loader {
        // Round to whole pixels, because the icon on the badge is small.
        x: Math.round(avatar.size * 0.025 - 1.5)
        y: Math.round(avatar.size * 0.975 - height + 1.5)
        active: avatar.showsVynBadge

        sourceComponent: Rectangle {
            readonly property int signSize: 2 * Math.round(Math.max(avatar.size * 0.25, 10) / 2)

            implicitWidth: 2 * Math.round(Math.max(avatar.size * 0.3, 13) / 2 + 1.5)
            implicitHeight: implicitWidth
            radius: implicitWidth / 2
            color: Theme.agentBadge
            border.width: 1.5
            border.color: avatar.surface
            Accessible.role: Accessible.Graphic
            Accessible.name: qsTr("Vyn")

            Icon {
                anchors.centerIn: parent
                size: parent.signSize
                // There are too few pixels for the outlined icon.
                name: parent.signSize * Screen.devicePixelRatio < 16 ? "sparkle.fill" : "sparkles"
                color: Theme.secondary
            }
        }
    }
}
