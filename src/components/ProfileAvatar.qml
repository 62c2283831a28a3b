import QtQuick
import Vyn

/// A person's picture, or that of an agent with its badge.
ChatAvatar {
    id: avatar

    property bool showsVynBadge: false
    /// What the picture lies on.
    property color surface: Theme.content

    Loader {
        x: avatar.size * 0.025 - 1.5
        y: avatar.size * 0.975 - height + 1.5
        active: avatar.showsVynBadge

        sourceComponent: Rectangle {
            implicitWidth: Math.max(avatar.size * 0.3, 13) + 3
            implicitHeight: implicitWidth
            radius: implicitWidth / 2
            color: Theme.agentBadge
            border.width: 1.5
            border.color: avatar.surface
            Accessible.role: Accessible.Graphic
            Accessible.name: qsTr("Vyn")

            Icon {
                anchors.centerIn: parent
                size: Math.max(avatar.size * 0.25, 10)
                name: "sparkles"
                color: Theme.secondary
            }
        }
    }
}
