import QtQuick
import Vyn

/// The panel for writing a question to the account's main agent.
FocusScope {
    id: panel

    required property AskVynDraft draft
    /// Whether another page covers the panel.
    readonly property bool covered: pages > 0
    property int pages: 0
    readonly property bool busy: draft.busy || draft.capturing
    readonly property ScreenshotEditorModel editor: draft.editor

    signal cancelled

    function show(page: Component, properties: var) {
        ++pages;
        page.createObject(panel, properties ?? {}).open();
    }

    function pageClosed(page: QtObject) {
        page.destroy();
        --pages;
        field.forceActiveFocus();
    }

    /// Presses the main button if no other control has handled the Return key.
    function confirm(event: KeyEvent) {
        event.accepted = main.enabled;
        if (main.enabled)
            main.clicked();
    }

    Keys.onReturnPressed: event => confirm(event)
    Keys.onEnterPressed: event => confirm(event)
    onEditorChanged: {
        if (editor)
            show(markup, { editor: editor });
    }
    implicitWidth: 464
    implicitHeight: content.y + content.height + Theme.space20
    Component.onCompleted: {
        field.forceActiveFocus();
        draft.prepare();
    }

    Connections {
        target: panel.draft

        function onChosen() {
            field.forceActiveFocus();
        }
    }

    FileDrop {
        anchors.fill: parent
        enabled: panel.draft.ready && !panel.draft.busy
        onDropped: files => panel.draft.addFiles(files)
    }

    Column {
        id: content

        x: Theme.space20
        y: Theme.space32
        width: parent.width - 2 * x
        spacing: Theme.space16

        Item {
            width: parent.width
            height: 30

            ChatAvatar {
                id: picture

                size: 30
                visible: panel.draft.name !== ""
                name: panel.draft.name
                url: panel.draft.avatar
            }

            Label {
                x: picture.visible ? 40 : 0
                width: parent.width - x - 26
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Title3
                elide: Text.ElideRight
                text: panel.draft.name !== "" ? qsTr("Ask %1").arg(panel.draft.name) : qsTr("Ask Vyn")
                Accessible.role: Accessible.Heading
            }

            Spinner {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                size: 16
                visible: panel.busy
            }
        }

        AskQuote {
            width: parent.width
            visible: text !== ""
            text: panel.draft.quotedText
            removable: panel.draft.canRemoveSelection
            onRemoved: panel.draft.removeSelection()
        }

        ListView {
            id: files

            width: parent.width
            height: 116
            visible: count > 0
            orientation: ListView.Horizontal
            spacing: Theme.space10
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            model: panel.draft.files
            Accessible.role: Accessible.List
            Accessible.name: qsTr("Attachments")

            HorizontalWheel {
                flickable: files
            }

            delegate: AskFile {
                y: (ListView.view.height - height) / 2
                removable: !panel.draft.busy
                onOpened: panel.show(preview, { files: [path] })
                onRemoved: panel.draft.remove(file)
            }
        }

        TextArea {
            id: field

            width: parent.width
            focus: true
            enabled: !(panel.draft.busy && panel.draft.ready)
            minimumLines: 2
            maximumLines: 6
            submits: true
            showsFocus: false
            plate.color: Theme.content
            plate.radius: Theme.fileCardRadius
            placeholderText: qsTr("Ask a question")
            text: panel.draft.question
            onTextChanged: panel.draft.question = text
            onSubmitted: panel.draft.ready || panel.draft.error === "" ? panel.draft.send() : panel.draft.prepare()
        }

        Row {
            spacing: Theme.space6
            visible: panel.draft.hasPromptContext
            // The buttons are only transparent, so that the window keeps its height.
            enabled: panel.draft.question === ""
            opacity: enabled ? 1 : 0

            Repeater {
                model: [qsTr("Summarize"), qsTr("Translate"), qsTr("Action items"), panel.draft.replyPrompt]

                Button {
                    required property string modelData

                    width: implicitWidth - 6
                    implicitHeight: 26
                    text: modelData
                    onClicked: {
                        panel.draft.choose(text);
                        field.text = text;
                        field.cursorPosition = field.text.length;
                        field.forceActiveFocus();
                    }
                }
            }
        }

        OutcomeText {
            width: parent.width
            style: Label.Callout
            color: Theme.secondary
            text: panel.draft.error
        }

        Item {
            width: parent.width
            height: 32

            RoundButton {
                id: add

                anchors.verticalCenter: parent.verticalCenter
                size: 30
                enabled: panel.draft.ready && !panel.busy
                icon.width: 16
                icon.name: "plus"
                text: qsTr("Add attachment")
                onClicked: ways.openUnder(add)

                Menu {
                    id: ways

                    MenuItem {
                        icon.name: VynIcon.files
                        text: qsTr("Files…")
                        onTriggered: panel.show(library)
                    }

                    MenuItem {
                        icon.name: "paperclip"
                        text: qsTr("From Folder…")
                        onTriggered: panel.draft.chooseFiles()
                    }

                    MenuItem {
                        icon.name: "camera.viewfinder"
                        text: qsTr("Capture Screenshot…")
                        onTriggered: panel.draft.capture()
                    }
                }
            }

            Button {
                id: cancel

                anchors.right: main.left
                anchors.rightMargin: Theme.space10
                text: qsTr("Cancel")
                onClicked: panel.cancelled()

                EscapeShortcut {
                    button: cancel
                }
            }

            Button {
                id: main

                readonly property bool again: !panel.draft.ready && panel.draft.error !== ""

                anchors.right: parent.right
                kind: Button.Accent
                enabled: again ? !panel.draft.busy : (panel.draft.canSend || field.composing) && !panel.draft.capturing
                text: again ? qsTr("Try Again") : qsTr("Send")
                onClicked: again ? panel.draft.prepare() : panel.draft.send()
            }
        }
    }

    Component {
        id: library

        LibraryPicker {
            store: panel.draft.store
            onAttached: files => panel.draft.addFromLibrary(files)
            onClosed: panel.pageClosed(this)
        }
    }

    Component {
        id: preview

        FilePreview {
            index: 0
            onClosed: panel.pageClosed(this)
        }
    }

    Component {
        id: markup

        ScreenshotEditor {
            onClosed: {
                // Delete the page before its model.
                panel.pageClosed(this);
                panel.draft.endEditing();
            }
        }
    }
}
