import QtQuick
import Vyn

/// The button beside the composer that adds photos, files and screenshots to the draft. While files are being
/// added, it stops this.
RoundButton {
    id: button

    required property DraftAttachments attachments
    readonly property bool busy: attachments.importing || attachments.choosing

    /// Emitted to select files that are saved in the account.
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

            /// Take a screenshot after the menu has closed, so that the menu isn't in the picture.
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

        LazySheet {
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
