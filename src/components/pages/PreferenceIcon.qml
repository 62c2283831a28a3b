import QtQuick
import Vyn

/// The icon at the start of a settings row. It is drawn larger than the space that it takes.
Item {
    /// Mostly one of `VynIcon`.
    required property string icon
    property alias color: picture.color

    implicitWidth: 16
    implicitHeight: 16
    Accessible.ignored: true

    Icon {
        id: picture

        anchors.centerIn: parent
        size: 20
        name: parent.icon
    }
}
