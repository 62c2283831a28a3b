import QtQuick
import Vyn

/// The list of keyboard shortcuts.
Column {
    id: page

    width: parent ? parent.width : implicitWidth
    spacing: Theme.groupGap

    SettingsGroup {
        title: qsTr("System-wide")

        SettingsRow {
            readonly property string advice: AskVynShortcut.command === "" ? qsTr("Shortcut unavailable. Try again after closing other apps.")
                : qsTr("To use a shortcut, add this command in your system settings: %1").arg(AskVynShortcut.command)

            title: qsTr("Ask Vyn from anywhere")
            detail: AskVynShortcut.unavailable ? advice : qsTr("Ctrl Shift Space")

            Switch {
                checked: AskVynShortcut.enabled
                onToggled: AskVynShortcut.enabled = !checked
            }
        }
    }

    SettingsGroup {
        title: qsTr("Navigation")

        Repeater {
            model: KeyboardShortcuts.navigation
            delegate: Entry {}
        }
    }

    SettingsGroup {
        title: qsTr("Chats")

        Entry {
            modelData: ({
                    title: ComputerSettings.showSendButton ? qsTr("New line or confirm mention") : qsTr("Send message or confirm mention"),
                    keys: [qsTr("Return")]
                })
        }

        Repeater {
            model: KeyboardShortcuts.chats
            delegate: Entry {}
        }
    }

    component Entry: SettingsRow {
        id: entry

        required property var modelData

        title: modelData.title

        Row {
            spacing: Theme.space4
            Accessible.role: Accessible.StaticText
            Accessible.name: qsTr("%1: %2").arg(entry.title).arg(entry.modelData.keys.join(" "))

            Repeater {
                model: entry.modelData.keys

                Rectangle {
                    required property string modelData

                    width: Math.max(25, key.implicitWidth + 12)
                    height: 23
                    radius: 6
                    color: Theme.fieldFill
                    border.width: 1
                    border.color: Theme.fieldEdge

                    Label {
                        id: key

                        anchors.centerIn: parent
                        style: Label.Callout
                        font.weight: Font.Medium
                        text: parent.modelData
                        Accessible.ignored: true
                    }
                }
            }
        }
    }
}
