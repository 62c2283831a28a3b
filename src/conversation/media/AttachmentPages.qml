import QtQuick
import Vyn

/// What the attachments of a chat's messages lead to: a look at a file, and what is said when one can't be had.
/// Only the window that the person uses shows it.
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

    Loader {
        active: (attachment.actions?.failure ?? "") !== "" && pages.Window.active

        sourceComponent: Confirmation {
            title: attachment.actions.failedAction
            text: attachment.actions.failure
            action: qsTr("Try Again")
            Component.onCompleted: open()
            onAccepted: attachment.actions.retry()
            onRejected: attachment.actions.dismiss()
        }
    }

    Component {
        id: preview

        LateSheet {
            view: "FilePreview"
        }
    }
}
