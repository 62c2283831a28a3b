import QtQuick
import QtQuick.Templates as T
import Vyn

/// The private details of a contact, which only the user can see.
Sheet {
    id: sheet

    required property PrivateContactEditor editor
    readonly property bool working: editor.busy && editor.loaded

    /// Emitted after the contact's nickname has changed.
    signal renamed

    implicitWidth: 440
    implicitHeight: 540
    padding: 20
    topPadding: 20
    closePolicy: working || editor.edited ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape

    DiscardQuestion {
        page: sheet
        asks: sheet.editor.edited && !sheet.working
    }

    Connections {
        target: sheet.editor

        function onSaved(renamed: bool) {
            sheet.accept();
            if (renamed)
                sheet.renamed();
        }
    }

    contentItem: Item {
        Label {
            id: title

            style: Label.Title2
            text: qsTr("Private details")
            Accessible.role: Accessible.Heading
        }

        Spinner {
            anchors.right: parent.right
            anchors.verticalCenter: title.verticalCenter
            visible: sheet.editor.busy
        }

        Button {
            anchors.centerIn: parent
            visible: !sheet.editor.loaded && sheet.editor.message !== ""
            text: qsTr("Retry")
            onClicked: sheet.editor.startLoading()
        }

        PageColumn {
            x: -inset
            y: title.height + Theme.space12
            width: parent.width + 2 * inset
            height: message.y - y
            visible: sheet.editor.loaded
            enabled: !sheet.editor.busy
            inset: Theme.space12
            spacing: Theme.space14
            topPadding: Theme.space2
            bottomPadding: Theme.space2

            Column {
                width: parent.width
                spacing: Theme.space6

                Label {
                    id: nicknameTitle

                    font.weight: Font.Medium
                    text: qsTr("Nickname")
                }

                TextField {
                    width: parent.width
                    focus: true
                    value: sheet.editor.nickname
                    Accessible.name: nicknameTitle.text
                    onEdited: value => sheet.editor.writeNickname(value)
                }
            }

            PrivateContactEntries {
                title: qsTr("Phone numbers")
                maximum: 20
                entries: sheet.editor.phoneNumbers
                inputMethodHints: Qt.ImhDialableCharactersOnly
                onEdited: entries => sheet.editor.writePhoneNumbers(entries)
            }

            PrivateContactEntries {
                title: qsTr("Tags")
                maximum: 100
                entries: sheet.editor.tags
                onEdited: entries => sheet.editor.writeTags(entries)
            }

            Column {
                width: parent.width
                spacing: Theme.space6

                Label {
                    id: notesTitle

                    font.weight: Font.Medium
                    text: qsTr("Private text")
                }

                TextArea {
                    width: parent.width
                    name: notesTitle.text
                    text: sheet.editor.notes
                    onTextEdited: sheet.editor.writeNotes(text)
                }
            }

            PrivateContactPhotos {
                editor: sheet.editor
            }
        }

        FailureText {
            id: message

            anchors.bottom: parent.bottom
            width: parent.width
            height: (implicitHeight + Theme.space10) * (text !== "")
            verticalAlignment: Text.AlignBottom
            text: sheet.editor.message
        }
    }

    buttons: [
        Button {
            enabled: !sheet.working
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        },
        Button {
            kind: Button.Main
            enabled: sheet.editor.canSave
            text: qsTr("Save")
            onClicked: sheet.editor.startSaving()
        }
    ]
}
