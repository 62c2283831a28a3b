import QtQuick
import Vyn

/// Previews attachments of the chat's messages, in the window that is in use.
Item {
    id: pages

    required property Conversation conversation
    readonly property string previewed: Window.active ? attachment.actions?.previewed ?? "" : ""

    // Discard a preview that was requested before the person left the chat.
    Component.onCompleted: attachment.actions.previewed = ""

    MessageAttachment {
        id: attachment

        conversation: pages.conversation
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

        LazySheet {
            view: "FilePreview"
        }
    }
}
