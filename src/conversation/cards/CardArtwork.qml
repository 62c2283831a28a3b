import QtQuick
import Vyn

/// The picture of a card, drawn by its children. Its place is there before it has come, with a sign in it.
Item {
    id: artwork

    required property string symbol
    /// Of the width to the height.
    required property real ratio
    /// The picture is there.
    required property bool loaded
    /// The card goes on below.
    property bool joined: true
    property real radius: Theme.fileCardRadius
    property color ground: Theme.quaternary

    implicitHeight: Math.round(width / ratio)

    Item {
        anchors.fill: parent
        visible: !artwork.loaded
        clip: artwork.joined

        Rectangle {
            width: parent.width
            height: parent.height + (artwork.joined ? radius : 0)
            radius: artwork.radius
            color: artwork.ground
        }

        Icon {
            anchors.centerIn: parent
            size: 30
            name: artwork.symbol
            color: Theme.tertiary
        }
    }
}
