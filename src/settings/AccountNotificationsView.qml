import QtQuick
import Vyn

/// The account's notification settings, which apply to all its devices.
SettingsGroup {
    id: group

    required property ChatStore store

    title: qsTr("Account notifications")

    PageRefresh {
        onDue: preferences.refresh()
    }

    AccountNotificationsModel {
        id: preferences

        store: group.store
    }

    Repeater {
        model: preferences.states.length > 0 ? preferences.titles : []

        SettingsRow {
            id: row

            required property int index
            required property string modelData

            title: modelData
            enabled: !preferences.saving && (index === 0 || !preferences.states[0])

            Switch {
                checked: preferences.states[row.index] ?? false
                onToggled: preferences.save(row.index, !checked)
            }
        }
    }

    Item {
        width: parent.width
        implicitHeight: 36
        visible: preferences.states.length === 0 && !preferences.failed

        Spinner {
            anchors.centerIn: parent
        }
    }

    FailureRow {
        message: preferences.failed ? qsTr("Couldn’t confirm all settings.") : ""
        onRetried: preferences.refresh()
    }
}
