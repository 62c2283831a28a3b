import QtQuick
import Vyn

/// What the attachments of a chat's messages lead to: a look at a file, all that was shared, and what is said when one
/// can't be had. Only the window that the person uses shows it.
Item {
    id: pages

    /// For `showShared`.
    property ChatStore store: null
    required property Conversation room
    /// For `showShared`.
    property ChatTheme theme: null
    /// How many lie over the chat.
    property int sheets: 0

    /// The chat shall go to this message.
    signal messageWanted(string message)

    /// Everything that was shared in the chat.
    function showShared() {
        shared.createObject(pages).begin();
    }

    MessageAttachment {
        id: attachment

        room: pages.room
    }

    Connections {
        target: attachment.actions
        enabled: pages.Window.active

        function onPreviewed(file: string) {
            preview.createObject(pages, { values: { files: [file], index: 0 } }).begin();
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

    Component {
        id: shared

        LateSheet {
            id: late

            view: "SharedMediaSheet"
            values: ({ store: pages.store, room: pages.room, theme: pages.theme })
            onAboutToShow: ++pages.sheets
            onClosed: --pages.sheets

            Connections {
                target: late.sheet

                function onMessageWanted(message: string) {
                    pages.messageWanted(message);
                }
            }
        }
    }
}
