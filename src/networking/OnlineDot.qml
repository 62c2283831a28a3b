import QtQuick
import Vyn

/// Stands at the lower end of a picture while that person is online.
Item {
    id: dot

    required property OnlinePresence presence
    /// The person's id; empty for nobody.
    required property string user
    /// Of the picture.
    required property real size
    /// What the picture lies on.
    property color surface: Theme.content

    implicitWidth: Math.max(size * 0.2, 8)
    implicitHeight: implicitWidth

    PresenceWatch {
        id: watch

        presence: dot.presence
        user: dot.visible && dot.Window.visibility !== Window.Hidden ? dot.user : ""
    }

    Dot {
        anchors.fill: parent
        anchors.margins: -2
        visible: watch.online
        color: dot.surface
        Accessible.role: Accessible.Graphic
        Accessible.name: qsTr("Online")

        Dot {
            anchors.fill: parent
            anchors.margins: 2
            color: Theme.online
        }
    }
}
