import QtQuick
import QtQuick.Templates as T
import Vyn

/// Reports a group or a person to the service.
Sheet {
    id: sheet

    required property Conversation conversation
    required property chatReport report
    readonly property ReportChatModel form: ReportChatModel {
        conversation: sheet.conversation
        report: sheet.report
    }
    readonly property bool written: !form.sent && form.detail.trim() !== ""

    implicitWidth: 410
    padding: 20
    topPadding: 20
    closePolicy: form.sending.running || written ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape

    DiscardQuestion {
        page: sheet
        asks: sheet.written && !sheet.form.sending.running
    }

    contentItem: FocusScope {
        focus: true
        implicitHeight: sheet.form.sent ? thanks.height : column.height

        Row {
            id: thanks

            visible: sheet.form.sent
            spacing: Theme.space8

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                name: "checkmark.circle.fill"
                color: Theme.accent
            }

            OutcomeText {
                style: Label.Headline
                text: sheet.form.sent ? qsTr("Report submitted") : ""
            }
        }

        Column {
            id: column

            width: parent.width
            visible: !sheet.form.sent
            enabled: !sheet.form.sending.running
            spacing: Theme.space14

            Label {
                width: parent.width
                style: Label.Title2
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
                text: qsTr("Report %1").arg(sheet.report.name)
                Accessible.role: Accessible.Heading
            }

            Item {
                width: parent.width
                height: reason.height

                Label {
                    anchors.verticalCenter: parent.verticalCenter
                    text: qsTr("Reason")
                    Accessible.ignored: true
                }

                Spinner {
                    anchors.right: reason.left
                    anchors.rightMargin: Theme.space10
                    anchors.verticalCenter: parent.verticalCenter
                    visible: sheet.form.loading.running
                }

                PopupButton {
                    id: reason

                    anchors.right: parent.right
                    width: 180
                    enabled: !sheet.form.loading.running
                    text: qsTr("Reason")
                    titles: [qsTr("Choose a reason"), ...sheet.form.reasons]
                    currentIndex: sheet.form.reason + 1
                    onActivated: index => sheet.form.reason = index - 1
                }
            }

            TextArea {
                width: parent.width
                focus: true
                minimumLines: 4
                maximumLines: 8
                placeholderText: qsTr("Details (optional)")
                onTextChanged: sheet.form.detail = text
            }

            FailureText {
                text: sheet.form.tooLong ? qsTr("Use up to 2,000 characters.") : ""
            }

            FailureText {
                width: parent.width
                text: sheet.form.loading.error || sheet.form.sending.error
            }

            LinkButton {
                visible: sheet.form.loading.failed
                text: qsTr("Try again")
                onClicked: sheet.form.load()
            }
        }
    }

    buttons: [
        Button {
            visible: !sheet.form.sent
            enabled: !sheet.form.sending.running
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        },
        Button {
            visible: !sheet.form.sent
            enabled: sheet.form.ready
            busy: sheet.form.sending.running
            kind: Button.Accent
            text: qsTr("Review report")
            onClicked: review.createObject(sheet.contentItem).open()
        },
        Button {
            visible: sheet.form.sent
            kind: Button.Accent
            text: qsTr("Done")
            onClicked: sheet.accept()
        }
    ]

    readonly property Component review: Component {
        Confirmation {
            title: qsTr("Report %1?").arg(sheet.report.name)
            text: sheet.form.reasons[sheet.form.reason] + "\n" + sheet.form.detail
            action: qsTr("Submit report")
            destructive: true
            onAccepted: sheet.form.send()
            onClosed: destroy()
        }
    }
}
