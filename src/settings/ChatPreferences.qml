import QtQuick
import Vyn

/// Settings for the appearance, messages, privacy and calls of chats.
Column {
    id: page

    required property AppAppearance appearance
    /// Null if no account is signed in.
    required property ChatStore store

    width: parent ? parent.width : implicitWidth
    spacing: Theme.groupGap

    SettingsGroup {
        visible: page.store !== null
        title: qsTr("Appearance")

        DetailAction {
            next: true
            icon.name: "paintpalette"
            text: qsTr("Chat theme")
            onClicked: {
                theme.active = true;
                theme.item.open();
            }
        }

        DetailAction {
            next: true
            icon.name: "photo"
            text: qsTr("Background")
            onClicked: {
                wallpapers.active = true;
                wallpapers.item.open();
            }
        }
    }

    SettingsGroup {
        title: qsTr("Messaging")

        SettingsRow {
            title: qsTr("Show Send button")
            detail: qsTr("When on, Return starts a new line. When off, Return sends your message.")

            Switch {
                checked: ComputerSettings.showSendButton
                onToggled: ComputerSettings.showSendButton = !checked
            }
        }

        SettingsRow {
            title: qsTr("Show scroll-to-bottom button")
            detail: qsTr("Show a down arrow when you’re reading earlier messages.")

            Switch {
                checked: ComputerSettings.showScrollButton
                onToggled: ComputerSettings.showScrollButton = !checked
            }
        }
    }

    Loader {
        width: parent.width
        sourceComponent: page.store ? privacy : nobody
    }

    Component {
        id: privacy

        Column {
            spacing: Theme.groupGap

            Column {
                width: parent.width
                spacing: 13

                Label {
                    style: Label.Title3
                    text: qsTr("Privacy")
                    Accessible.role: Accessible.Heading
                }

                ChatPrivacyControls {
                    privacy: PrivacySettingsModel {
                        store: page.store
                    }
                }
            }

            CallSettings {
                store: page.store
            }
        }
    }

    Component {
        id: nobody

        Label {
            color: Theme.secondary
            wrapMode: Text.Wrap
            text: qsTr("Sign in to change chat appearance, privacy and calls.")
        }
    }

    Loader {
        id: wallpapers

        active: false

        sourceComponent: Sheet {
            id: backgroundSheet

            implicitWidth: 420
            title: qsTr("Background")
            onClosed: wallpapers.active = false

            ChatBackgroundPicker {
                inset: 0
                bottomPadding: 0
                shadow: false
                store: page.store
            }

            buttons: Button {
                kind: Button.Main
                text: qsTr("Done")
                onClicked: backgroundSheet.close()
            }
        }
    }

    Loader {
        id: theme

        active: false

        sourceComponent: Sheet {
            id: sheet

            implicitWidth: 480
            onClosed: theme.active = false

            PageColumn {
                inset: 0
                topPadding: 0

                ChatThemeSettings {
                    shadow: false
                    appearance: page.appearance
                }
            }

            buttons: Button {
                kind: Button.Main
                text: qsTr("Done")
                onClicked: sheet.close()
            }
        }
    }
}
