import QtQuick
import QtQuick.Window
import Vyn

/// What is said when the attachments of a chat's messages can't be had. Only the window that the person uses says it.
Item {
    id: pages

    required property Conversation room

    MessageAttachment {
        id: attachment

        room: pages.room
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
}
