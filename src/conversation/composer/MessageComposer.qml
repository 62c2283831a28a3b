import QtQuick
import Vyn

/// Where a message is written and put together.
FocusScope {
    id: composer

    required property Conversation room
    readonly property bool sendable: ChatInputSettings.showSendButton && model.canSend
    readonly property string quoted: model.quoted

    signal submitted
    /// A key that moves through the messages.
    signal paged(int key)

    onQuotedChanged: edit()

    function attach(files: list<url>) {
        model.attach(files);
    }

    function write(text: string) {
        edit();
        field.insert(text);
    }

    function edit() {
        field.forceActiveFocus(Qt.OtherFocusReason);
    }

    implicitHeight: content.height + 12

    MessageComposerModel {
        id: model

        room: composer.room
    }

    MentionCandidates {
        id: mentions

        room: composer.room
    }

    Surface {
        anchors.fill: parent
        material: Surface.Glass
        radius: 21
    }

    Column {
        id: content

        x: 12
        y: 6
        width: parent.width - x - 8
        spacing: Theme.space8

        VynReplyRetryBar {
            width: parent.width
            room: composer.room
            onDismissed: composer.edit()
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
            width: parent.width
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

        ListView {
            width: parent.width
            height: 36
            visible: count > 0
            orientation: ListView.Horizontal
            spacing: Theme.space6
            clip: contentWidth > width
            boundsBehavior: Flickable.StopAtBounds
            model: model.files
            Accessible.role: Accessible.List
            Accessible.name: qsTr("Attachments")

            delegate: StagedFile {
                required property var file

                onRemoved: {
                    model.removeFile(file);
                    composer.edit();
                }
            }
        }

        MentionCandidateList {
            width: parent.width
            visible: candidates.rows.count > 0
            candidates: mentions
            onChosen: composer.edit()
        }

        Item {
            width: parent.width
            height: field.height + 2

            ComposerField {
                id: field

                y: 1
                width: emoji.x - Theme.space6
                height: implicitHeight
                focus: true
                room: composer.room
                candidates: mentions
                recipient: model.recipient
                sendsOnReturn: !ChatInputSettings.showSendButton
                onSubmitted: composer.submitted()
                onPaged: key => composer.paged(key)
            }

            RoundButton {
                id: emoji

                anchors.right: send.visible ? send.left : parent.right
                anchors.rightMargin: send.visible ? Theme.space6 : 0
                anchors.bottom: parent.bottom
                glass: false
                size: 30
                icon.width: 20
                icon.name: "face.smiling"
                icon.color: Theme.secondary
                text: qsTr("Emoji")
                onClicked: tray.active ? tray.item.openAt(emoji) : tray.active = true
            }

            Clickable {
                id: send

                anchors.right: parent.right
                anchors.bottom: parent.bottom
                width: 30
                height: 30
                visible: composer.sendable
                enabled: !model.importing
                opacity: !enabled ? Theme.disabledOpacity : down ? Theme.roundPressedOpacity : 1
                text: qsTr("Send")
                Tooltip.text: qsTr("Send (Ctrl Return)")
                onClicked: {
                    if (!field.composing)
                        composer.submitted();
                    composer.edit();
                }

                background: Rectangle {
                    anchors.fill: parent
                    anchors.margins: 1
                    radius: height / 2
                    color: Theme.accentFill
                }

                contentItem: Icon {
                    name: "arrow.up"
                    size: 18
                    color: Theme.accentText
                }

                FocusRing {
                    around: 15
                    visible: send.visualFocus
                }
            }
        }
    }

    // Built when it is first wanted.
    Loader {
        id: tray

        active: false
        onLoaded: item.openAt(emoji)

        sourceComponent: Popover {
            padding: Theme.space14
            onAboutToShow: emojis.begin()
            onClosed: composer.edit()

            contentItem: EmojiPicker {
                id: emojis

                focus: true
                onChosen: text => {
                    tray.item.close();
                    field.insert(text);
                }
            }
        }
    }
}
