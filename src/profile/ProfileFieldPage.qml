import QtQuick
import Vyn

/// Edits one text of a profile.
DetailPage {
    id: page

    required property ProfileEditor editor
    // A copy, because `editor.editing` is reset before this page has disappeared.
    property int field: ProfileEditor.None
    readonly property bool isBio: field === ProfileEditor.Bio
    readonly property bool counted: isBio || field === ProfileEditor.Tickle

    signal saveWanted

    function save() {
        if (saving.enabled)
            saveWanted();
    }

    title: {
        switch (field) {
        case ProfileEditor.Name:
            return qsTr("Name");
        case ProfileEditor.Username:
            return qsTr("Username");
        case ProfileEditor.Bio:
            return qsTr("Bio");
        default:
            return qsTr("Tickle");
        }
    }
    enabled: !editor.saving.running
    onBack: {
        if (editor.hasChange)
            question.open();
        else
            editor.cancelEdit();
    }
    Component.onCompleted: {
        field = editor.editing;
        if (isBio) {
            area.text = editor.draft;
            area.cursorPosition = area.text.length;
            area.forceActiveFocus();
        } else {
            line.text = editor.draft;
            line.forceActiveFocus();
        }
    }

    Confirmation {
        id: question

        title: qsTr("Discard changes?")
        action: qsTr("Discard")
        destructive: true
        onAccepted: page.editor.cancelEdit()
    }

    Column {
        x: 22
        y: Theme.space8
        width: parent.width - 2 * x
        spacing: Theme.space12

        Row {
            width: parent.width
            spacing: page.field === ProfileEditor.Username ? Theme.space4 : Theme.space8

            Label {
                id: before

                height: 38
                visible: text !== ""
                verticalAlignment: Text.AlignVCenter
                color: Theme.secondary
                text: page.field === ProfileEditor.Username ? "@" : page.field === ProfileEditor.Tickle ? qsTr("Friends tickled your") : ""
            }

            TextField {
                id: line

                /// Shortens a text that is too long, unless an input method is still composing.
                function cut() {
                    if (!visible || preeditText !== "")
                        return;
                    page.editor.draft = text;
                    if (text === page.editor.draft)
                        return;
                    const place = cursorPosition;
                    text = page.editor.draft;
                    cursorPosition = Math.min(place, text.length);
                }

                width: parent.width - (before.visible ? before.width + parent.spacing : 0)
                visible: !page.isBio
                wrong: page.editor.problem !== ""
                Accessible.name: page.title
                onWrittenChanged: {
                    if (visible)
                        page.editor.draft = written;
                    cut();
                }
                onPreeditTextChanged: cut()
                onAccepted: page.save()
            }

            TextArea {
                id: area

                width: parent.width
                visible: page.isBio
                maximumLines: 6
                submits: true
                wrong: page.editor.problem !== ""
                name: page.title
                onTextEdited: page.editor.draft = text
                onSubmitted: page.save()
            }
        }

        FailureText {
            width: parent.width
            style: Label.Footnote
            text: page.editor.problem
        }

        Item {
            width: parent.width
            height: saving.height

            FixedWidthNumber {
                id: counter

                anchors.verticalCenter: parent.verticalCenter
                visible: page.counted
                style: Label.Caption
                color: Theme.secondary
                text: page.editor.length + (page.isBio ? "/500" : "/20")
            }

            Spinner {
                anchors.left: counter.visible ? counter.right : parent.left
                anchors.leftMargin: counter.visible ? Theme.space8 : 0
                anchors.verticalCenter: parent.verticalCenter
                visible: page.editor.saving.running
            }

            Row {
                anchors.right: parent.right
                spacing: Theme.space8

                Button {
                    text: qsTr("Cancel")
                    onClicked: page.editor.cancelEdit()
                }

                Button {
                    id: saving

                    kind: Button.Main
                    enabled: page.editor.valid && page.editor.hasChange
                    text: qsTr("Save")
                    onClicked: page.saveWanted()
                }
            }
        }
    }
}
