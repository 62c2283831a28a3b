import QtQuick
import Vyn

/// The composer of a chat: the text field, and the buttons and files around it.
FocusScope {
    id: composer

    required property Conversation conversation
    /// Letters that an input method is still composing count, because a click on the button adds them to the
    /// text.
    readonly property bool hasContent: model.canSend || field.composing
    readonly property bool sendable: ComputerSettings.showSendButton && hasContent
    readonly property string quoted: model.quoted
    /// The user is recording a voice message, or dictating.
    readonly property bool speaking: model.recorder !== null
    /// The draft consists only of a recording.
    readonly property bool recorded: model.recording !== ""
    /// Suggestions of other features, shown above the message.
    property alias offers: bars.data

    signal submitted
    /// Emitted to select files that are saved in the account.
    signal libraryWanted
    /// Emitted when a sticker is being sent.
    signal stickerSent
    /// Emitted for keys that scroll the messages.
    signal paged(int key)

    // The composer gets the focus when its chat is opened.
    Component.onCompleted: focusMessage()
    onQuotedChanged: focusMessage()
    onSpeakingChanged: speaking ? focusMessage() : restoreFocus()
    onRecordedChanged: restoreFocus()
    // When the focus returns to the composer from elsewhere in the window, the text field should get it, not
    // the button that had it last.
    onActiveFocusChanged: {
        if (!activeFocus && Window.activeFocusItem)
            focusItem().focus = true;
    }

    function attach(files: list<url>) {
        attachments.add(files);
        // If something else is shown instead of the composer, it keeps the focus.
        if (visible)
            focusMessage();
    }

    function write(text: string) {
        focusItem().forceActiveFocus(Qt.OtherFocusReason);
        if (!UserInput.compose())
            field.insert(text);
    }

    function focusItem(): Item {
        return speaking ? recorder : recorded ? recording : field;
    }

    /// Like `focusMessage`, but for delayed events: doesn't take the focus if the person is typing elsewhere
    /// in the window.
    function restoreFocus() {
        if (activeFocus || !Window.activeFocusItem)
            focusMessage();
        else
            focusItem().focus = true;
    }

    /// Moves the focus to the message.
    function focusMessage() {
        // While the person moves through the list of chats with the arrow keys, the list keeps the focus.
        if (Window.activeFocusItem?.stepping ?? false)
            return;
        focusItem().forceActiveFocus(Qt.OtherFocusReason);
    }

    implicitHeight: speaking ? 42 : panel.height

    MessageComposerModel {
        id: model

        conversation: composer.conversation
        seen: composer.visible
    }

    DraftAttachments {
        id: attachments

        conversation: composer.conversation
        onChosen: composer.focusMessage()
        onMarkupBegun: markup.createObject(composer, { values: { editor: editor } }).begin()
    }

    MentionCandidates {
        id: mentions

        conversation: composer.conversation
    }

    // Prevents clicks from reaching the messages behind the composer.
    MouseArea {
        anchors.fill: parent
        hoverEnabled: true
        onClicked: composer.focusMessage()
    }

    // Set `recorder` without a binding, so that it doesn't become null before the view has been deleted.
    Loader {
        id: recorder

        readonly property VoiceRecorder shown: model.recorder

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
            conversation: composer.conversation
            onDismissed: composer.focusMessage()
        }

        Column {
            id: bars

            x: -Theme.space4
            width: parent.width - x
        }

        ComposerProblem {
            width: parent.width
            text: model.error
            onDismissed: {
                model.dismissError();
                composer.focusMessage();
            }
        }

        ComposerQuote {
            x: -Theme.space4
            width: parent.width - x
            conversation: composer.conversation
            messageId: model.quoted
            onRemoved: model.removeQuote()
        }

        LazyView {
            x: -Theme.space4
            width: parent.width - x
            focus: false
            visible: wanted && !composer.recorded
            view: "ComposerPreview"
            values: ({ conversation: composer.conversation, link: model.link })
            handlers: ({
                removed: () => {
                    model.removePreview();
                    composer.focusMessage();
                }
            })
            wanted: model.link !== undefined
        }

        LazyView {
            x: -Theme.space4
            width: parent.width - x
            focus: false
            visible: wanted && !composer.recorded
            view: "StagedFiles"
            values: ({ attachments: attachments })
            handlers: ({
                removed: () => composer.focusMessage(),
                opened: index => preview.createObject(composer, { index: index }).begin()
            })
            wanted: attachments.files.count > 0
        }

        LazyView {
            width: parent.width
            focus: false
            visible: wanted && !composer.recorded
            view: "MentionCandidateList"
            values: ({ candidates: mentions })
            handlers: ({ chosen: () => composer.focusMessage() })
            wanted: mentions.rows.count > 0
        }

        LazyView {
            id: recording

            width: parent.width
            focus: false
            visible: wanted
            view: "VoiceDraftView"
            values: ({ voice: model.voice, attachments: attachments, file: model.recording })
            handlers: ({ removed: () => model.removeRecording(), submitted: () => composer.submitted() })
            wanted: composer.recorded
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
                conversation: composer.conversation
                candidates: mentions
                recipient: model.recipient
                sendsOnReturn: !ComputerSettings.showSendButton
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
                    canRecord: !composer.hasContent && !attachments.importing
                    onRecordingWanted: model.record()
                    onDictationWanted: {
                        if (!field.composing)
                            model.dictate();
                    }

                    // This button replaces "Send". Ignore the second click of a double click on that.
                    ClickGuard {
                        id: unseen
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
                        composer.focusMessage();
                        unseen.begin();
                    }
                }
            }
        }
    }

    Component {
        id: markup

        LazySheet {
            view: "ScreenshotEditor"
            onClosed: {
                attachments.endEditing();
                composer.focusMessage();
            }
        }
    }

    Component {
        id: preview

        LazySheet {
            required property int index

            view: "FilePreview"
            values: ({ files: attachments.paths, index: index })
            onClosed: composer.focusMessage()
        }
    }

    LazyView {
        id: tray

        focus: false
        wanted: false
        view: "ComposerTrayPopover"
        values: ({ conversation: composer.conversation })
        handlers: ({
            closed: () => composer.focusMessage(),
            chosen: emoji => field.insert(emoji),
            sent: () => composer.stickerSent()
        })
        onLoaded: item.openAt(emoji)
    }
}
