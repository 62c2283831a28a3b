import QtQuick
import Vyn

/// One page of the settings, for who is signed in as it begins.
SettingsPage {
    id: detail

    required property AppStateViewModel model
    required property int page
    property ChatStore store: null

    titleGap: page === SettingsViewModel.Reminders ? Theme.space12 : Theme.groupGap
    Component.onCompleted: {
        if (model.signedIn)
            store = present.chats;
        switch (page) {
        case SettingsViewModel.General:
            place.sourceComponent = general;
            break;
        case SettingsViewModel.Appearance:
            place.sourceComponent = appearance;
            break;
        case SettingsViewModel.Privacy:
            place.sourceComponent = store ? privacy : nobody;
            break;
        case SettingsViewModel.Permissions:
            place.sourceComponent = permissions;
            break;
        case SettingsViewModel.Credits:
            place.sourceComponent = store ? credits : nobody;
            break;
        case SettingsViewModel.Reminders:
            place.sourceComponent = store ? reminders : nobody;
            break;
        case SettingsViewModel.Storage:
            place.sourceComponent = store ? storage : nobody;
            break;
        case SettingsViewModel.Shortcuts:
            place.sourceComponent = shortcuts;
            break;
        case SettingsViewModel.Chats:
            place.sourceComponent = chats;
            break;
        }
    }

    PresentChats {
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
            text: {
                switch (detail.page) {
                case SettingsViewModel.Privacy:
                    return qsTr("Sign in to manage privacy.");
                case SettingsViewModel.Credits:
                    return qsTr("Sign in to view credits.");
                case SettingsViewModel.Storage:
                    return qsTr("Sign in to manage storage.");
                default:
                    return qsTr("Sign in to view reminders.");
                }
            }
        }
    }
}
