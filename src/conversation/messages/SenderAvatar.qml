import QtQuick
import Vyn

/// The picture of who wrote a message.
ChatAvatar {
    id: avatar

    /// See `MessageUnderMouse`.
    readonly property bool isSender: true

    /// `again`: at once after another click.
    signal clicked(bool again)

    activeFocusOnTab: enabled
    Accessible.role: enabled ? Accessible.Button : Accessible.Graphic
    Accessible.name: enabled ? qsTr("View profile of %1").arg(name) : name
    Accessible.onPressAction: clicked(false)
    Keys.onReturnPressed: clicked(false)
    Keys.onSpacePressed: clicked(false)

    Rectangle {
        anchors.fill: parent
        anchors.margins: -3
        visible: avatar.activeFocus
        radius: width / 2
        color: "transparent"
        border.width: 2
        border.color: Theme.accent
    }

    MouseArea {
        anchors.fill: parent
        onClicked: avatar.clicked(false)
        onDoubleClicked: avatar.clicked(true)
    }
}
