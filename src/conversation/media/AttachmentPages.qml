import QtQuick
import Vyn

/// What the attachments of a chat's messages lead to: a look at a file, in the window that the person uses.
Item {
    id: pages

    required property Conversation room
    readonly property string previewed: Window.active ? attachment.actions?.previewed ?? "" : ""

    // Who has left the chat before a file was there doesn't expect it when they come back.
    Component.onCompleted: attachment.actions.previewed = ""

    MessageAttachment {
        id: attachment

        room: pages.room
    }

    Timer {
        interval: 0
        running: pages.previewed !== ""
        onTriggered: {
            preview.createObject(pages, { values: { files: [pages.previewed], index: 0 } }).begin();
            attachment.actions.previewed = "";
        }
    }

    Component {
        id: preview

        LateSheet {
            view: "FilePreview"
        }
    }
}
