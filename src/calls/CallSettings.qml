import QtQuick
import Vyn

/// The settings for calls on this computer.
SettingsGroup {
    id: settings

    required property ChatStore store
    readonly property CallController calls: place.calls

    title: qsTr("Calls on this computer")

    CallModel {
        id: place

        store: settings.store
    }

    SettingsRow {
        visible: settings.calls.peopleAvailable
        title: qsTr("Voice and video with people")

        Switch {
            checked: settings.calls.allowsPeopleCalls
            onToggled: settings.calls.allowsPeopleCalls = !checked
        }
    }

    SettingsRow {
        title: qsTr("Voice with your Vyn")

        Switch {
            checked: settings.calls.allowsVynCalls
            onToggled: settings.calls.allowsVynCalls = !checked
        }
    }
}
