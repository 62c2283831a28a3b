import QtQuick
import Vyn

/// Covers a photo, and lets the person select the text in it. Clicks beside the text reach the photo.
Item {
    id: view

    required property Conversation conversation
    required property chatMediaItem media
    /// The photo is loaded, so that its text can be read.
    required property bool loaded
    readonly property PhotoTextSelection selection: words

    Accessible.role: Accessible.StaticText
    Accessible.name: words.text
    Accessible.ignored: words.text === ""

    PhotoTextSelection {
        id: words

        conversation: view.conversation
        media: view.media
        loaded: view.loaded
    }

    Repeater {
        model: words.bars

        Rectangle {
            required property var modelData

            x: modelData.x * view.width - width / 2
            y: modelData.y * view.width - height / 2
            width: modelData.width * view.width
            height: modelData.height * view.width
            rotation: modelData.angle
            antialiasing: true
            color: Theme.mediaSelection
        }
    }

    MouseArea {
        anchors.fill: parent
        visible: words.text !== ""
        acceptedButtons: Qt.LeftButton | Qt.RightButton
        cursorShape: Qt.IBeamCursor
        preventStealing: true
        containmentMask: QtObject {
            function contains(place: point): bool {
                return words.isText(Qt.point(place.x / view.width, place.y / view.width));
            }
        }
        onPressed: mouse => {
            if (mouse.button === Qt.LeftButton)
                words.begin(Qt.point(mouse.x / view.width, mouse.y / view.width));
        }
        onPositionChanged: mouse => {
            if (mouse.buttons & Qt.LeftButton)
                words.extend(Qt.point(mouse.x / view.width, mouse.y / view.width));
        }
        onDoubleClicked: mouse => words.selectWord(Qt.point(mouse.x / view.width, mouse.y / view.width))
        onClicked: mouse => {
            if (mouse.button !== Qt.RightButton)
                return;
            if (words.bars.length === 0)
                words.selectWord(Qt.point(mouse.x / view.width, mouse.y / view.width));
            menu.active = true;
            (menu.item as Menu).popup();
        }
    }

    Shortcut {
        sequence: "Ctrl+C"
        enabled: words.bars.length > 0
        onActivated: words.copy()
    }

    Shortcut {
        sequence: "Ctrl+A"
        enabled: words.text !== ""
        onActivated: words.selectAll()
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            MenuItem {
                icon.name: VynIcon.copy
                text: qsTr("Copy")
                shortcutText: "Ctrl C"
                onTriggered: words.copy()
            }
        }
    }
}
