import QtQuick
import Vyn

/// The page for choosing who can find the open agent, and what it may do without asking.
VynPage {
    id: page

    required property ChatStore store

    component Setting: SettingsRow {
        id: row

        required property int setting

        Switch {
            checked: privacy.settings[row.setting]
            onToggled: privacy.changeSetting(row.setting, !checked)
        }
    }

    title: qsTr("Privacy and Permissions")

    VynPrivacyModel {
        id: privacy

        info: page.info
    }

    VynAccessPage {
        access: privacy.access

        SettingsGroup {
            title: qsTr("Privacy")
            shadow: false

            SettingsRow {
                title: qsTr("Visibility")

                PopupButton {
                    titles: privacy.audiences
                    currentIndex: privacy.audience
                    onActivated: index => privacy.choose(index)
                }
            }

            Setting {
                setting: 0
                title: qsTr("Pause messages")
                detail: qsTr("Only your direct chat stays active. This Vyn skips messages that arrive while paused.")
            }
        }

        SettingsGroup {
            title: qsTr("Permissions")
            shadow: false

            Setting {
                setting: 1
                title: qsTr("Manage contact requests")
            }

            Setting {
                setting: 2
                title: qsTr("Like and comment on posts")
            }
        }
    }
}
