import QtQuick
import Vyn

/// The account's notification settings, which apply to all its devices.
SettingsGroup {
    id: group

    required property ChatStore store
    property bool begun: false
    readonly property bool active: begun && Window.active

    /// Another device may have changed the settings while the window wasn't active.
    function refresh() {
        if (active || preferences.states.length === 0)
            preferences.refresh();
    }

    title: qsTr("Account notifications")
    onActiveChanged: refresh()
    Component.onCompleted: {
        begun = true;
        if (!active)
            refresh();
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
