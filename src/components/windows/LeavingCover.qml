import QtQuick
import QtQuick.Templates as T

/// Lies over a popup while it fades away: it has done what it is for, and nothing on it can be pressed again.
MouseArea {
    id: cover

    required property T.Popup popup

    parent: popup.contentItem?.parent ?? null
    anchors.fill: parent
    z: 1
    visible: false

    Connections {
        target: cover.popup

        function onAboutToShow() {
            cover.visible = false;
        }

        function onAboutToHide() {
            cover.visible = true;
        }
    }
}
