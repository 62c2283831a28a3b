import QtQuick
import QtQuick.Templates as T
import Vyn

/// A sheet to send feedback about a chat or a message, or to report the message.
Sheet {
    id: sheet

    required property Conversation conversation
    /// Empty for the whole chat.
    property string messageId
    readonly property bool written: !model.sent && (model.feedback + model.comment).trim() !== ""

    implicitWidth: 420
    closePolicy: model.sending.running || written ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape
    title: model.sent || messageId !== "" ? "" : qsTr("Send Feedback")
    spokenTitle.name: qsTr("Feedback")

    DiscardQuestion {
        page: sheet
        asks: sheet.written && !model.sending.running
    }

    ChatFeedbackModel {
        id: model

        conversation: sheet.conversation
        messageId: sheet.messageId
    }

    component Choice: Item {
        id: choice

        property alias title: label.text
        property alias titles: button.titles
        property alias chosen: button.currentIndex

        signal activated(int index)

        width: parent.width
        height: button.height

        Label {
            id: label

            anchors.verticalCenter: parent.verticalCenter
            Accessible.ignored: true
        }

        PopupButton {
            id: button

            anchors.right: parent.right
            width: 240
            text: choice.title
            onActivated: index => choice.activated(index)
        }
    }

    contentItem: Item {
        implicitHeight: model.sent ? done.height : form.height

        Row {
            id: done

            visible: model.sent
            spacing: Theme.space8

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                name: "checkmark.circle.fill"
                color: Theme.accent
            }

            OutcomeText {
                style: Label.Headline
                text: !model.sent ? "" : model.reporting ? qsTr("Report sent") : qsTr("Feedback sent")
            }
        }

        Column {
            id: form

            width: parent.width
            visible: !model.sent
            enabled: !model.sending.running
            spacing: 15

            SegmentedControl {
                width: parent.width
                visible: sheet.messageId !== ""
                titles: [qsTr("Send Feedback"), model.reportTitle]
                currentIndex: model.reporting ? 1 : 0
                Accessible.name: qsTr("Action")
                onActivated: index => model.reporting = index === 1
            }

            Label {
                width: parent.width
                visible: text !== ""
                color: Theme.secondary
                wrapMode: Text.Wrap
                maximumLineCount: 3
                elide: Text.ElideRight
                text: model.preview
            }

            Choice {
                visible: model.reporting && model.recipients.length > 0
                title: qsTr("Vyn")
                titles: [qsTr("Choose"), ...model.recipients]
                chosen: model.recipient + 1
                onActivated: index => model.recipient = index - 1
            }

            Label {
                visible: model.reporting && text !== ""
                font.weight: Font.Medium
                text: model.onlyRecipient
            }

            Choice {
                visible: model.reporting && model.reasons.length > 0
                title: qsTr("Reason")
                titles: [qsTr("Choose"), ...model.reasons]
                chosen: model.reason + 1
                onActivated: index => model.reason = index - 1
            }

            Spinner {
                visible: model.reporting && model.loading
            }

            Row {
                visible: model.reporting && model.unavailable
                spacing: Theme.space8

                OutcomeText {
                    text: model.reporting && model.unavailable ? qsTr("Couldn’t load report options.") : ""
                }

                LinkButton {
                    text: qsTr("Retry")
                    onClicked: model.lookUp()
                }
            }

            TextArea {
                width: parent.width
                visible: !model.reporting
                // Only used when the sheet opens. If a report is selected, the focus moves to its reason.
                focus: true
                minimumLines: 4
                maximumLines: 9
                placeholderText: qsTr("Your feedback")
                onTextChanged: model.feedback = text
            }

            TextArea {
                width: parent.width
                visible: model.reporting
                minimumLines: 4
                maximumLines: 9
                placeholderText: qsTr("Comment (optional)")
                onTextChanged: model.comment = text
            }

            FailureText {
                text: model.reporting && model.tooLong ? qsTr("Use up to 2,000 characters.") : ""
            }

            FailureText {
                width: parent.width
                text: model.sending.error
            }
        }
    }

    buttons: [
        Button {
            visible: !model.sent
            enabled: !model.sending.running
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        },
        Button {
            visible: !model.sent
            enabled: model.ready
            busy: model.sending.running
            kind: Button.Accent
            text: qsTr("Send")
            onClicked: model.send()
        },
        Button {
            visible: model.sent
            kind: Button.Accent
            text: qsTr("Done")
            onClicked: sheet.accept()
        }
    ]
}
