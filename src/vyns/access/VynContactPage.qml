import QtQuick
import Vyn

/// The page of an agent's contact or contact request, with its permissions and the available actions.
DetailPage {
    id: page

    required property VynContactsModel contacts
    /// The agent's name.
    required property string vyn

    component Choices: DetailCard {
        id: card

        required property RowModelBase choices

        visible: choices.count > 0
        enabled: !contact.busy
        shadow: false

        Repeater {
            model: card.choices

            DetailAction {
                required property int choice
                required property string symbol
                required property bool removes
                required property bool possible

                required text

                icon.name: symbol
                destructive: removes
                enabled: possible
                onClicked: contact.press(choice)
            }
        }
    }

    title: contact.title
    onBack: contacts.selected = ""

    VynContactDetail {
        id: contact

        list: page.contacts
        vyn: page.vyn
        onConfirmationRequested: (action, title, question, text) => {
            confirmation.wanted = action;
            confirmation.action = title;
            confirmation.title = question;
            confirmation.text = text;
            confirmation.open();
        }
    }

    Confirmation {
        id: confirmation

        property int wanted: 0

        action: ""
        destructive: true
        onAccepted: contact.perform(wanted)
    }

    PageColumn {
        inset: 18
        spacing: Theme.space14

        SelectableText {
            width: parent.width
            visible: text !== ""
            horizontalAlignment: TextEdit.AlignHCenter
            ink: Theme.secondary
            text: contact.identity
        }

        FailureRow {
            message: contact.error
            onRetried: contact.retry()
        }

        Label {
            width: parent.width
            visible: text !== "" && contact.error === "" && !contact.waiting
            horizontalAlignment: Text.AlignHCenter
            color: Theme.secondary
            text: contact.note
        }

        DetailCard {
            visible: contact.settings.count > 0
            enabled: contact.canEdit && !contact.busy
            shadow: false

            Repeater {
                model: contact.settings

                SettingsRow {
                    id: row

                    required property int setting
                    required property bool on

                    Switch {
                        checked: row.on
                        onToggled: contact.changeSetting(row.setting, !checked)
                    }
                }
            }
        }

        Choices {
            choices: contact.answers
        }

        Choices {
            choices: contact.actions
        }

        Spinner {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: contact.waiting
        }
    }
}
