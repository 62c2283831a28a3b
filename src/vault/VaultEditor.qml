import QtQuick
import Vyn

/// The form for a record. Questions, such as before deleting it, appear above the buttons.
FocusScope {
    id: editor

    required property VaultStore store
    required property real inset
    readonly property bool asking: record.confirmation !== VaultEditorModel.None
    readonly property bool removing: record.confirmation === VaultEditorModel.Delete

    function submit() {
        if (save.visible && save.enabled)
            save.clicked();
    }

    enabled: !store.busy
    // This item has the focus while a question has disabled the fields.
    Accessible.role: Accessible.Grouping
    Keys.onReturnPressed: submit()
    Keys.onEnterPressed: submit()
    Component.onCompleted: entries.itemAt(0).forceActiveFocus()

    VaultEditorModel {
        id: record

        store: editor.store
    }

    SelectionGuard {}

    PageColumn {
        anchors.top: parent.top
        anchors.bottom: problem.visible ? problem.top : line.top
        enabled: !editor.asking
        inset: editor.inset
        topPadding: 22
        bottomPadding: 22
        spacing: Theme.space16

        Repeater {
            id: entries

            model: record.entries

            VaultEntry {
                width: Math.min(parent.width, 466)
                onEdited: text => record.write(key, text)
                onToggled: record.toggle(key)
            }
        }
    }

    FailureText {
        id: problem

        anchors.bottom: line.top
        x: editor.inset
        width: parent.width - 2 * x
        topPadding: Theme.space10
        bottomPadding: Theme.space10
        text: record.problem
    }

    Separator {
        id: line

        anchors.bottom: foot.top
        width: parent.width
    }

    Column {
        id: foot

        anchors.bottom: parent.bottom
        x: 18
        width: parent.width - 2 * x
        topPadding: 18
        bottomPadding: 18
        spacing: Theme.space10

        OutcomeText {
            width: parent.width
            horizontalAlignment: Text.AlignRight
            font.weight: Font.Medium
            text: !editor.asking ? "" : editor.removing ? qsTr("Delete this item from Vault?") : qsTr("Save changes before closing this item?")
        }

        Item {
            width: parent.width
            height: save.height

            Button {
                visible: !editor.asking && record.existing
                ink: Theme.red
                text: qsTr("Delete…")
                onClicked: record.askToRemove()
            }

            Button {
                visible: editor.asking && !editor.removing
                ink: Theme.red
                text: qsTr("Discard")
                onClicked: record.discard()
            }

            Row {
                anchors.right: parent.right
                spacing: Theme.space8

                Button {
                    id: back

                    text: editor.asking && !editor.removing ? qsTr("Keep editing") : qsTr("Cancel")
                    onClicked: editor.asking ? record.dismissConfirmation() : record.cancel()

                    EscapeShortcut {
                        button: back
                    }
                }

                Button {
                    id: save

                    visible: !editor.removing
                    enabled: record.changed
                    kind: Button.Accent
                    text: qsTr("Save")
                    onClicked: record.save()
                }

                Button {
                    visible: editor.removing
                    kind: Button.Destructive
                    text: qsTr("Delete item")
                    onClicked: record.remove()
                }
            }
        }
    }
}
