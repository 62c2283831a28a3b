import QtQuick
import Vyn

/// Shown instead of the composer while messages are being selected: their number, and the actions for them.
FocusScope {
    id: bar

    required property Conversation conversation
    required property MessageSelection selection

    // `messages` contains ids.
    signal askWanted(var messages)
    signal forwardWanted(var messages)

    implicitHeight: 42
    Accessible.role: Accessible.ToolBar
    Accessible.name: qsTr("Selected messages")

    SelectedMessagesModel {
        id: model

        conversation: bar.conversation
        selection: bar.selection
    }

    Surface {
        anchors.fill: parent
        material: Surface.Glass

        // Prevents clicks from reaching the messages behind the bar.
        MouseArea {
            anchors.fill: parent
            hoverEnabled: true
        }
    }

    component Count: FixedWidthNumber {
        anchors.verticalCenter: parent.verticalCenter
        style: Label.Body
    }

    component Action: RoundButton {
        size: 27
        glass: false
    }

    component PlainButton: LinkButton {
        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        ink: Theme.ink
    }

    Spinner {
        anchors.centerIn: parent
        visible: model.deleting
    }

    Item {
        anchors.fill: parent
        anchors.leftMargin: Theme.space16
        anchors.rightMargin: Theme.space16
        visible: model.saving && !model.deleting

        ProgressBar {
            id: progress

            anchors.verticalCenter: parent.verticalCenter
            width: 120
            to: Math.max(model.files, 1)
            value: model.saved
            Accessible.name: qsTr("Saving files")
        }

        Count {
            anchors.left: progress.right
            anchors.leftMargin: Theme.space10
            text: qsTr("Saved %1").arg(model.saved)
        }

        PlainButton {
            text: qsTr("Stop")
            onClicked: model.stopSaving()
        }
    }

    Item {
        anchors.fill: parent
        anchors.leftMargin: Theme.space16
        anchors.rightMargin: Theme.space16
        visible: !model.saving && !model.deleting

        Count {
            text: qsTr("%1 selected").arg(model.count)
        }

        Row {
            anchors.right: cancel.left
            anchors.rightMargin: Theme.space10
            anchors.verticalCenter: parent.verticalCenter

            Action {
                text: qsTr("Copy")
                icon.name: "vyn-symbol-copy"
                enabled: model.canCopy
                onClicked: model.copy()
            }

            Action {
                text: qsTr("Ask Vyn…")
                icon.name: "sparkles"
                enabled: model.canAsk
                Tooltip.text: qsTr("Ask Vyn")
                onClicked: bar.askWanted(model.messages)
            }

            Action {
                text: qsTr("Save to Saves")
                icon.name: "vyn-symbol-star"
                enabled: model.canKeep
                Tooltip.text: qsTr("Save messages on this computer")
                onClicked: model.saveCopies()
            }

            Action {
                text: qsTr("Save files…")
                icon.name: "vyn-symbol-download"
                enabled: model.files > 0
                Tooltip.text: qsTr("Save attachments to a folder")
                onClicked: model.save()
            }

            // Disabled buttons show no tooltip, so this item explains why the button is disabled.
            Item {
                width: forward.width
                height: forward.height
                Tooltip.text: model.canForward ? "" : qsTr("Voice messages and unavailable files can’t be forwarded.")

                Action {
                    id: forward

                    text: qsTr("Forward…")
                    icon.name: "vyn-symbol-forward"
                    enabled: model.count > 0 && model.canForward
                    Tooltip.text: qsTr("Forward to other chats")
                    onClicked: bar.forwardWanted(model.messages)
                }
            }

            Action {
                text: qsTr("Delete for me")
                icon.name: "vyn-symbol-trash"
                enabled: model.count > 0
                onClicked: question.open()
            }
        }

        PlainButton {
            id: cancel

            focus: true
            text: qsTr("Cancel")
            onClicked: bar.selection.end()

            EscapeShortcut {
                button: cancel
            }
        }
    }

    Shortcut {
        sequence: "Ctrl+C"
        enabled: model.canCopy && !model.saving && !model.deleting && !question.visible
        onActivated: model.copy()
    }

    Confirmation {
        id: question

        title: qsTr("Delete these messages for you?")
        action: qsTr("Delete for me")
        destructive: true
        onAccepted: model.remove()
    }
}
