import QtQuick
import Vyn

/// A page of the settings for the account that is signed in when the page is created.
SettingsPage {
    id: detail

    required property AppStateViewModel model
    required property int page
    /// Shown instead of the page if no account is signed in; empty if the page doesn't need one.
    property string invitation
    readonly property var parts: ({
        [SettingsViewModel.General]: general,
        [SettingsViewModel.Appearance]: appearance,
        [SettingsViewModel.Privacy]: privacy,
        [SettingsViewModel.Permissions]: permissions,
        [SettingsViewModel.Credits]: credits,
        [SettingsViewModel.Reminders]: reminders,
        [SettingsViewModel.Storage]: storage,
        [SettingsViewModel.Shortcuts]: shortcuts,
        [SettingsViewModel.Chats]: chats
    })
    property ChatStore store: null

    titleGap: page === SettingsViewModel.Reminders ? Theme.space12 : Theme.groupGap
    Component.onCompleted: {
        if (model.signedIn)
            store = present.chats;
        place.sourceComponent = store || invitation === "" ? parts[page] : nobody;
    }

    CurrentChats {
        id: present

        model: detail.model
    }

    Loader {
        id: place

        width: parent.width
    }

    Component {
        id: general

        Column {
            spacing: Theme.groupGap

            GeneralSettings {}

            Loader {
                width: parent.width
                active: detail.store !== null

                sourceComponent: Column {
                    spacing: Theme.groupGap

                    AccountNotificationsView {
                        store: detail.store
                    }

                    CallSettings {
                        store: detail.store
                    }
                }
            }
        }
    }

    Component {
        id: appearance

        Column {
            spacing: Theme.groupGap

            AppearanceSettings {
                appearance: detail.model.appearance
            }

            ChatThemeSettings {
                visible: detail.store !== null
                appearance: detail.model.appearance
            }
        }
    }

    Component {
        id: privacy

        PrivacySettings {
            store: detail.store
        }
    }

    Component {
        id: permissions

        PermissionSettings {}
    }

    Component {
        id: credits

        CreditSettings {
            store: detail.store
        }
    }

    Component {
        id: reminders

        ReminderList {
            store: detail.store
            emptyInset: 140
        }
    }

    Component {
        id: storage

        StorageSettings {
            store: detail.store
        }
    }

    Component {
        id: shortcuts

        ShortcutSettings {}
    }

    Component {
        id: chats

        ChatPreferences {
            appearance: detail.model.appearance
            store: detail.store
        }
    }

    Component {
        id: nobody

        Label {
            color: Theme.secondary
            wrapMode: Text.Wrap
            text: detail.invitation
        }
    }
}
