import QtQuick
import Vyn

/// The dot at the bottom of a profile picture while the person is online.
Item {
    id: dot

    required property OnlinePresence presence
    /// The id of the person, or empty.
    required property string user
    /// The size of the profile picture.
    required property real size
    /// The colour behind the picture, for the border of the dot.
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
