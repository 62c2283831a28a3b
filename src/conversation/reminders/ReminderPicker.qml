import QtQuick
import Vyn

/// Asks when the user wants to be reminded of a message.
Sheet {
    id: sheet

    required property Conversation conversation
    required property string messageId
    readonly property ReminderPickerModel reminder: ReminderPickerModel {
        conversation: sheet.conversation
        messageId: sheet.messageId
        onDone: sheet.close()
    }

    implicitWidth: 404
    padding: 22
    topPadding: 22

    contentItem: Column {
        spacing: Theme.space16

        Label {
            width: parent.width
            style: Label.Title2
            text: sheet.reminder.changing ? qsTr("Change Reminder") : qsTr("Remind Me")
            Accessible.role: Accessible.Heading
        }

        Label {
            width: parent.width
            visible: text !== ""
            color: Theme.secondary
            wrapMode: Text.Wrap
            maximumLineCount: 3
            elide: Text.ElideRight
            text: sheet.reminder.preview
            Accessible.name: SpokenText.of(text)
        }

        Flow {
            width: parent.width
            spacing: Theme.space8

            Button {
                visible: text !== ""
                text: sheet.reminder.later
                onClicked: sheet.reminder.setLater()
            }

            Button {
                visible: text !== ""
                text: sheet.reminder.tomorrow
                onClicked: sheet.reminder.setTomorrow()
            }
        }

        Separator {
            width: parent.width
        }

        Item {
            width: parent.width
            height: field.height

            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Custom")
                Accessible.ignored: true
            }

            DateField {
                id: field

                anchors.right: parent.right
                focus: true
                text: qsTr("Custom")
                value: sheet.reminder.date
                onEdited: value => sheet.reminder.date = value
            }
        }

        FailureText {
            width: parent.width
            style: Label.Callout
            text: sheet.reminder.refused ? qsTr("Choose a future date and time.") : ""
        }
    }

    buttons: [
        Button {
            text: qsTr("Cancel")
            onClicked: sheet.close()
        },
        Button {
            kind: Button.Accent
            text: sheet.reminder.changing ? qsTr("Save") : qsTr("Set Reminder")
            onClicked: sheet.reminder.setCustom()
        }
    ]
}
