import QtQuick
import Vyn

/// The button beside the composer that brings photos, files and captures of the screen into the draft. While files
/// come it stops them.
RoundButton {
    id: button

    required property DraftAttachments attachments
    readonly property bool busy: attachments.importing || attachments.choosing

    /// Something shall be chosen among the files that the account keeps.
    signal libraryWanted

    size: 42
    icon.width: 20
    icon.name: attachments.importing ? "" : "plus"
    text: attachments.importing ? qsTr("Stop importing") : qsTr("Add attachment")
    Tooltip.text: attachments.importing ? text : qsTr("Add photos, videos, files or a screenshot")
    enabled: !attachments.choosing
    onClicked: attachments.importing ? attachments.stopImporting() : menu.createObject(button).openUnder(button)

    Spinner {
        anchors.centerIn: parent
        size: 22
        visible: button.attachments.importing
    }

    Rectangle {
        anchors.centerIn: parent
        width: 8
        height: 8
        radius: 1
        visible: button.attachments.importing
        color: Theme.ink
    }

    Shortcut {
        sequence: "Ctrl+Shift+S"
        enabled: button.visible && !button.busy
        onActivated: button.attachments.capture()
    }

    Component {
        id: menu

        Menu {
            id: entries

            /// The menu itself shall not be on the picture.
            property bool captures: false

            gap: 8
            onClosed: {
                if (captures)
                    button.attachments.capture();
                destroy();
            }

            MenuItem {
                icon.name: "photo.on.rectangle"
                text: qsTr("Photos and Videos…")
                onTriggered: button.attachments.choosePhotos()
            }

            MenuItem {
                icon.name: "clock"
                text: qsTr("Recent Photos and Videos…")
                onTriggered: recent.createObject(button).begin()
            }

            MenuItem {
                icon.name: VynIcon.files
                text: qsTr("Files…")
                onTriggered: button.libraryWanted()
            }

            MenuItem {
                icon.name: "paperclip"
                text: qsTr("From Folder…")
                onTriggered: button.attachments.chooseFiles()
            }

            MenuItem {
                icon.name: "camera.viewfinder"
                text: qsTr("Capture Screenshot…")
                shortcutText: "Ctrl Shift S"
                onTriggered: entries.captures = true
            }
        }
    }

    Component {
        id: recent

        LateSheet {
            view: "RecentPhotos"
            handlers: ({
                chosen: files => {
                    button.attachments.add(files);
                    button.attachments.chosen();
                }
            })
        }
    }
}
