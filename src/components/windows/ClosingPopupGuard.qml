import QtQuick
import QtQuick.Templates as T

/// Covers a popup while it fades out, so that nothing in it can be clicked a second time.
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
