import QtQuick
import Vyn

/// Where a message is written and put together.
FocusScope {
    id: composer

    required property Conversation room
    readonly property bool sendable: ChatInputSettings.showSendButton && model.canSend
    readonly property string quoted: model.quoted
    /// A voice message is recorded, or spoken text for the field.
    readonly property bool speaking: model.voice.recorder !== null
    /// The draft is nothing but a recording.
    readonly property bool recorded: model.recording !== ""
    /// What other features offer for the message, above it.
    property alias offers: bars.data

    signal submitted
    /// Something shall be chosen among the files that the account keeps.
    signal libraryWanted
    /// A sticker is on its way.
    signal stickerSent
    /// A key that moves through the messages.
    signal paged(int key)

    // Whoever opens a chat can write at once.
    Component.onCompleted: edit()
    onQuotedChanged: edit()
    onSpeakingChanged: edit()
    onRecordedChanged: edit()
    onVisibleChanged: {
        if (!visible)
            model.leave();
    }
    // Who comes back from something else in the window wants to write, and not the button that was passed on the way.
    onActiveFocusChanged: {
        if (!activeFocus && Window.activeFocusItem)
            place().focus = true;
    }

    function attach(files: list<url>) {
        attachments.add(files);
        // What lies in its place keeps the keyboard.
        if (visible)
            edit();
    }

    function write(text: string) {
        edit();
        field.insert(text);
    }

    function place(): Item {
        return speaking ? recorder : recorded ? recording : field;
    }

    /// Goes on with the message.
    function edit() {
        // The arrow keys go on to the next chat.
        if (Window.activeFocusItem?.stepping ?? false)
            return;
        place().forceActiveFocus(Qt.OtherFocusReason);
    }

    implicitHeight: speaking ? 42 : panel.height

    MessageComposerModel {
        id: model

        room: composer.room
    }

    DraftAttachments {
        id: attachments

        room: composer.room
        onChosen: composer.edit()
        onMarkupBegun: markup.createObject(composer, { values: { editor: editor } }).begin()
    }

    MentionCandidates {
        id: mentions

        room: composer.room
    }

    // Messages lie behind it, and nobody means them here.
    MouseArea {
        anchors.fill: parent
        hoverEnabled: true
        onClicked: composer.edit()
    }

    // It keeps its recorder until it has gone itself.
    Loader {
        id: recorder

        readonly property VoiceRecorder shown: model.voice.recorder

        anchors.fill: parent
        onShownChanged: shown ? setSource("VoiceRecorderView.qml", { recorder: shown, focus: true }) : source = ""
    }

    AttachmentMenu {
        anchors.bottom: parent.bottom
        visible: !composer.speaking
        attachments: attachments
        onLibraryWanted: composer.libraryWanted()
    }

    Surface {
        id: panel

        anchors.right: parent.right
        anchors.bottom: parent.bottom
        width: parent.width - 42 - Theme.space10
        height: content.height + 12
        visible: !composer.speaking
        material: Surface.Glass
        radius: 21
    }

    Column {
        id: content

        x: panel.x + 12
        y: panel.y + 6
        width: panel.width - 20
        visible: panel.visible
        spacing: Theme.space8

        VynReplyRetryBar {
            width: parent.width
            room: composer.room
            onDismissed: composer.edit()
        }

        Column {
            id: bars

            x: -Theme.space4
            width: parent.width - x
        }

        Item {
            width: parent.width
            height: Math.max(30, error.height)
            visible: model.error !== ""

            Icon {
                id: sign

                x: 5
                anchors.verticalCenter: parent.verticalCenter
                name: "exclamationmark.circle"
                color: Theme.orange
            }

            Label {
                id: error

                anchors.left: sign.right
                anchors.leftMargin: Theme.space8
                anchors.right: dismiss.left
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                wrapMode: Text.Wrap
                text: model.error
            }

            RoundButton {
                id: dismiss

                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                glass: false
                size: 30
                icon.width: 14
                icon.name: "xmark"
                icon.color: Theme.secondary
                text: qsTr("Dismiss")
                onClicked: {
                    model.dismissError();
                    composer.edit();
                }
            }
        }

        Rectangle {
            x: -Theme.space4
            width: parent.width - x
            height: 44
            radius: Theme.popoverRadius
            color: Theme.codeFill
            visible: model.quoted !== ""

            QuoteLabel {
                x: 10
                width: parent.width - x - 44
                anchors.verticalCenter: parent.verticalCenter
                room: composer.room
                messageId: model.quoted
            }

            RoundButton {
                anchors.right: parent.right
                anchors.rightMargin: Theme.space6
                anchors.verticalCenter: parent.verticalCenter
                glass: false
                size: 30
                icon.width: 16
                icon.name: "xmark.circle.fill"
                icon.color: Theme.secondary
                text: qsTr("Remove quote")
                onClicked: model.removeQuote()
            }
        }

        LateView {
            id: link

            x: -Theme.space4
            width: parent.width - x
            focus: false
            visible: wanted && !composer.recorded
            view: "ComposerPreview"
            values: ({ room: composer.room, link: model.link })
            wanted: model.link !== undefined

            Connections {
                target: link.item

                function onRemoved() {
                    model.removePreview();
                    composer.edit();
                }
            }

            Binding {
                target: link.item
                property: "link"
                value: model.link
            }
        }

        LateView {
            id: staged

            x: -Theme.space4
            width: parent.width - x
            focus: false
            visible: wanted && !composer.recorded
            view: "StagedFiles"
            values: ({ attachments: attachments })
            wanted: attachments.files.count > 0

            Connections {
                target: staged.item

                function onRemoved() {
                    composer.edit();
                }

                function onOpened(index: int) {
                    preview.createObject(composer, { index: index }).begin();
                }
            }
        }

        LateView {
            id: people

            width: parent.width
            focus: false
            visible: wanted && !composer.recorded
            view: "MentionCandidateList"
            values: ({ candidates: mentions })
            wanted: mentions.rows.count > 0

            Connections {
                target: people.item

                function onChosen() {
                    composer.edit();
                }
            }
        }

        LateView {
            id: recording

            width: parent.width
            focus: false
            visible: wanted
            view: "VoiceDraftView"
            values: ({ voice: model.voice, attachments: attachments, file: model.recording })
            wanted: composer.recorded

            Connections {
                target: recording.item

                function onRemoved() {
                    model.removeRecording();
                }

                function onSubmitted() {
                    composer.submitted();
                }
            }

            Binding {
                target: recording.item
                property: "file"
                value: model.recording
            }
        }

        Item {
            width: parent.width
            height: field.height + 2
            visible: !composer.recorded

            ComposerField {
                id: field

                y: 1
                width: buttons.x - Theme.space6
                height: implicitHeight
                focus: true
                room: composer.room
                candidates: mentions
                recipient: model.recipient
                sendsOnReturn: !ChatInputSettings.showSendButton
                onSubmitted: composer.submitted()
                onPaged: key => composer.paged(key)
            }

            Row {
                id: buttons

                anchors.right: parent.right
                anchors.bottom: parent.bottom
                spacing: Theme.space6

                RoundButton {
                    id: emoji

                    glass: false
                    size: 30
                    icon.width: 20
                    icon.name: "face.smiling"
                    icon.color: Theme.secondary
                    text: qsTr("Emoji")
                    onClicked: tray.wanted ? tray.item.openAt(emoji) : tray.wanted = true
                }

                RoundButton {
                    glass: false
                    size: 30
                    visible: model.voice.canUseRecording
                    enabled: attachments.files.count === 0 && !attachments.importing
                    icon.width: 20
                    icon.name: "waveform"
                    icon.color: Theme.secondary
                    text: qsTr("Use Recording")
                    onClicked: model.voice.useRecording()
                }

                VoiceButton {
                    visible: !model.voice.canUseRecording && (voice.recognises || canRecord)
                    voice: model.voice
                    canRecord: !model.canSend && !attachments.importing
                    onDictationWanted: {
                        if (!field.composing)
                            voice.dictate();
                    }
                }

                SendButton {
                    visible: composer.sendable
                    enabled: !attachments.importing
                    text: qsTr("Send")
                    Tooltip.text: qsTr("Send (Ctrl Return)")
                    onClicked: {
                        if (!field.composing)
                            composer.submitted();
                        composer.edit();
                        sent.restart();
                    }
                }
            }

            // The second click of a double click is not meant for what has taken the place of "Send".
            MouseArea {
                anchors.fill: buttons
                visible: sent.running

                Timer {
                    id: sent

                    interval: 500
                }
            }
        }
    }

    Component {
        id: markup

        LateSheet {
            view: "ScreenshotEditor"
            onClosed: {
                attachments.endEditing();
                composer.edit();
            }
        }
    }

    Component {
        id: preview

        LateSheet {
            id: look

            required property int index

            view: "FilePreview"
            values: ({ files: attachments.paths, index: index })
            onClosed: composer.edit()

            Binding {
                target: look.sheet
                property: "files"
                value: attachments.paths
            }
        }
    }

    LateView {
        id: tray

        focus: false
        wanted: false
        view: "ComposerTrayPopover"
        values: ({ room: composer.room })
        onLoaded: item.openAt(emoji)

        Connections {
            target: tray.item

            function onClosed() {
                composer.edit();
            }

            function onChosen(emoji: string) {
                field.insert(emoji);
            }

            function onSent() {
                composer.stickerSent();
            }
        }
    }
}
