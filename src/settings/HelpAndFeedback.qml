import QtQuick
import QtQuick.Templates as T
import Vyn

/// A form for feedback about the program, with a link to the user guide.
Sheet {
    id: sheet

    required property AppStateViewModel model
    readonly property bool sent: feedback.sent
    readonly property bool written: !sent && feedback.text.trim() !== ""

    implicitWidth: 428
    padding: 22
    topPadding: 22
    // The text field had the focus, and is hidden now.
    onSentChanged: mainButton.forceActiveFocus()
    closePolicy: feedback.sending.running || written ? T.Popup.NoAutoClose : T.Popup.CloseOnEscape

    DiscardQuestion {
        page: sheet
        asks: sheet.written && !feedback.sending.running
    }

    HelpAndFeedbackModel {
        id: feedback

        app: sheet.model
    }

    Shortcut {
        sequences: ["Ctrl+Return", "Ctrl+Enter"]
        enabled: sheet.visible && feedback.ready && !feedback.sent
        onActivated: feedback.send()
    }

    contentItem: Item {
        implicitHeight: 220

        Label {
            id: title

            style: Label.Title2
            text: qsTr("Help and Feedback")
            Accessible.role: Accessible.Heading
        }

        LinkButton {
            id: guide

            anchors.right: arrow.left
            anchors.rightMargin: Theme.space6
            anchors.verticalCenter: title.verticalCenter
            ink: Theme.secondary
            enabled: !feedback.sending.running
            text: qsTr("User Guide")
            Accessible.role: Accessible.Link
            onClicked: feedback.openGuide()
        }

        Icon {
            id: arrow

            anchors.right: parent.right
            anchors.verticalCenter: title.verticalCenter
            size: 13
            name: "arrow.up.right"
            color: Theme.secondary
        }

        Row {
            anchors.centerIn: parent
            visible: feedback.sent
            spacing: Theme.space8

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                name: "checkmark.circle"
            }

            OutcomeText {
                style: Label.Headline
                text: feedback.sent ? qsTr("Feedback sent") : ""
            }
        }

        SegmentedControl {
            id: category

            y: title.height + Theme.space16
            width: parent.width
            visible: !feedback.sent
            enabled: !feedback.sending.running
            titles: [qsTr("General"), qsTr("Feature request")]
            currentIndex: feedback.feature ? 1 : 0
            Accessible.name: qsTr("Category")
            onActivated: index => feedback.feature = index === 1
        }

        TextArea {
            anchors.top: category.bottom
            anchors.topMargin: Theme.space16
            anchors.bottom: parent.bottom
            anchors.bottomMargin: (problem.implicitHeight + Theme.space8) * problem.visible
            width: parent.width
            visible: !feedback.sent
            enabled: !feedback.sending.running
            focus: true
            placeholderText: feedback.feature ? qsTr("What would you like to see?") : qsTr("Your feedback")
            onTextChanged: feedback.text = text
        }

        FailureText {
            id: problem

            anchors.bottom: parent.bottom
            width: parent.width
            visible: !feedback.sent && text !== ""
            style: Label.Footnote
            maximumLineCount: 3
            elide: Text.ElideRight
            text: feedback.tooLong ? qsTr("Use up to 2,000 characters.") : feedback.sending.error
            Tooltip.text: truncated ? text : ""
        }
    }

    buttons: [
        Button {
            visible: !feedback.sent
            enabled: !feedback.sending.running
            text: qsTr("Cancel")
            onClicked: sheet.reject()
        },
        Button {
            kind: Button.Main
            enabled: feedback.sent || feedback.ready
            busy: feedback.sending.running
            text: feedback.sent ? qsTr("Done") : qsTr("Send")
            onClicked: feedback.sent ? sheet.accept() : feedback.send()
        }
    ]
}
