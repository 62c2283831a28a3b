import QtQuick
import Vyn

/// The picture of a card, drawn by its children. Until it has been loaded, a placeholder with an icon is
/// shown.
Item {
    id: artwork

    required property string symbol
    /// The width divided by the height.
    required property real ratio
    required property bool loaded
    /// The card continues below the picture.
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
