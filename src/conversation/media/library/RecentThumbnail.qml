import QtQuick
import Vyn

/// One of the person's photos, with its number if it is selected.
Item {
    id: cell

    required property int index
    required property string path
    required property string picture
    required property bool video
    required property int order
    property bool focused: false

    signal toggled

    width: 100
    height: 100
    Accessible.role: Accessible.CheckBox
    Accessible.name: (video ? qsTr("Video") : qsTr("Photo")) + ", " + path.split("/").pop()
    Accessible.description: order > 0 ? qsTr("Selected %1").arg(order) : ""
    Accessible.checkable: true
    Accessible.checked: order > 0
    Accessible.focusable: true
    Accessible.focused: focused
    Accessible.onPressAction: toggled()
    Accessible.onToggleAction: toggled()

    Rectangle {
        anchors.fill: parent
        radius: Theme.tileRadius
        color: Theme.videoFill
    }

    LoadedPicture {
        anchors.fill: parent
        radius: Theme.tileRadius
        hasBackground: true
        file: cell.picture
    }

    VideoMark {
        anchors.centerIn: parent
        visible: cell.video
    }

    Rectangle {
        anchors.right: parent.right
        anchors.top: parent.top
        anchors.margins: 5
        width: Math.max(22, number.implicitWidth + 10)
        height: 22
        radius: 11
        visible: cell.order > 0
        color: Theme.accentFill
        border.width: 1.5
        border.color: Theme.accentText

        Label {
            id: number

            anchors.centerIn: parent
            style: Label.Caption
            font.weight: Font.Bold
            color: Theme.accentText
            text: cell.order
            Accessible.ignored: true
        }
    }

    FocusRing {
        around: Theme.tileRadius
        visible: cell.focused
    }

    TapHandler {
        onTapped: cell.toggled()
    }
}
