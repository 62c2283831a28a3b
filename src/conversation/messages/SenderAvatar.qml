import QtQuick
import Vyn

/// The avatar of a message's sender.
ChatAvatar {
    id: avatar

    /// See `MessageUnderMouse`.
    readonly property bool isSender: true

    /// `again` is true for the second click of a double click.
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
