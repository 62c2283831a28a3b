import QtQuick
import Vyn

/// The actions for a chat. Which rows are visible depends on the chat and on the user's rights.
Column {
    id: actions

    required property ChatStore store
    required property ChatInfoModel model
    required property ChatInfoSheets sheets

    /// Emitted to open the photos, videos, files and links of the chat.
    signal sharedWanted
    signal searchWanted

    spacing: Theme.cardGap

    component Setting: SettingsRow {
        id: setting

        property bool on: false

        signal toggled

        Switch {
            checked: setting.on
            onToggled: setting.toggled()
        }
    }

    DetailCard {
        visible: actions.model.memberCount !== ""

        DetailAction {
            text: qsTr("Members")
            icon.name: "person.2"
            next: true
            onClicked: actions.model.page = ChatInfoModel.Members
        }
    }

    DetailCard {
        visible: actions.model.person !== "" || actions.model.vyn !== ""

        DetailAction {
            visible: actions.model.vyn !== ""
            text: qsTr("Agent Info")
            icon.name: "person.crop.rectangle"
            next: true
            onClicked: actions.sheets.showVyn()
        }

        DetailAction {
            id: profile

            visible: actions.model.person !== ""
            text: qsTr("View profile")
            icon.name: "person.crop.circle"
            next: true
            onClicked: card.make(profile).openBeside(profile)

            PopupFactory {
                id: card

                ProfilePopover {
                    store: actions.store
                    subject: actions.model.subject
                    onMessaged: actions.model.done()
                }
            }
        }

        DetailAction {
            visible: actions.model.hasCommonGroups
            text: qsTr("Groups in common")
            icon.name: "person.2"
            next: true
            onClicked: actions.model.page = ChatInfoModel.Groups
        }
    }

    DetailCard {
        DetailAction {
            visible: actions.model.group
            text: qsTr("Pinned messages")
            icon.name: "pin"
            next: true
            onClicked: actions.model.page = ChatInfoModel.Pins
        }

        DetailAction {
            text: qsTr("Shared media, files and links")
            icon.name: "photo.on.rectangle"
            next: true
            onClicked: actions.sharedWanted()
        }

        DetailAction {
            visible: actions.model.person !== "" && !actions.model.showsVynBadge && !actions.model.blocked
            enabled: !actions.sheets.conversation.accessDenied
            text: qsTr("Live Location")
            icon.name: "location"
            next: true
            onClicked: actions.sheets.showLocation()
        }

        DetailAction {
            text: qsTr("Search history")
            icon.name: "magnifyingglass"
            next: true
            onClicked: actions.searchWanted()
        }
    }

    DetailCard {
        enabled: actions.model.joined

        Setting {
            title: qsTr("Mute notifications")
            on: actions.model.muted
            onToggled: actions.model.mute()
        }

        Setting {
            title: qsTr("Pin chat")
            on: actions.model.pinned
            onToggled: actions.model.pin()
        }

        Setting {
            // Keep the row during a refresh, so that it doesn't disappear for a moment.
            visible: actions.model.hasReceipts && (actions.model.knowsReceipts || actions.model.refreshing)
            enabled: !actions.model.savingReceipts
            title: qsTr("Send read receipts")
            on: actions.model.receipts
            onToggled: actions.model.sendReceipts(!on)
        }

        SettingsRow {
            visible: actions.model.hasReceipts && !actions.model.knowsReceipts && !actions.model.refreshing
            title: qsTr("Send read receipts")

            Button {
                text: qsTr("Reload")
                onClicked: actions.model.refresh()
            }
        }
    }

    DetailCard {
        visible: actions.model.hasBackground

        DetailAction {
            text: qsTr("Background")
            icon.name: "photo"
            next: true
            onClicked: actions.model.page = ChatInfoModel.Background
        }
    }

    DetailCard {
        visible: actions.model.group && actions.model.joined

        DetailAction {
            text: qsTr("Edit group")
            icon.name: "pencil"
            next: true
            onClicked: actions.sheets.editGroup()
        }

        DetailAction {
            text: qsTr("Sent invitations")
            icon.name: "envelope"
            next: true
            onClicked: actions.model.page = ChatInfoModel.Sent
        }

        DetailAction {
            visible: actions.model.manages
            text: qsTr("Join requests")
            icon.name: "person.badge.clock"
            value: actions.model.requests > 0 ? actions.model.requests : ""
            next: true
            onClicked: actions.model.page = ChatInfoModel.Requests
        }

        DetailAction {
            visible: actions.model.manages
            text: qsTr("Group permissions")
            icon.name: "slider.horizontal.3"
            next: true
            onClicked: actions.sheets.showPermissions()
        }
    }

    DetailCard {
        visible: actions.model.canReport || actions.model.joined

        DetailAction {
            visible: actions.model.canBlock
            text: actions.model.blocked ? qsTr("Unblock") : qsTr("Block")
            icon.name: "hand.raised"
            destructive: !actions.model.blocked
            onClicked: actions.sheets.confirmBlock()
        }

        DetailAction {
            visible: actions.model.canReport
            text: qsTr("Report…")
            icon.name: "exclamationmark.bubble"
            onClicked: actions.sheets.reportChat()
        }

        DetailAction {
            visible: actions.model.joined
            text: qsTr("Clear History…")
            icon.name: "trash"
            destructive: true
            onClicked: actions.model.prepareClear()
        }

        DetailAction {
            visible: actions.model.canExit
            text: actions.model.owns ? qsTr("Disband group") : qsTr("Leave group")
            icon.name: "rectangle.portrait.and.arrow.right"
            destructive: true
            onClicked: actions.sheets.confirmExit()
        }
    }
}
