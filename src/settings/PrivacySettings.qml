import QtQuick
import Vyn

/// Settings for who can find the user, what others can see, and how the data is used.
Column {
    id: page

    required property ChatStore store

    width: parent ? parent.width : implicitWidth
    spacing: 14

    PrivacySettingsModel {
        id: privacy

        store: page.store
    }

    DetailCard {
        visible: privacy.profile !== null

        Repeater {
            model: privacy.profile ? [privacy.profile, privacy.number] : []

            DiscoveryRow {
                required property DiscoverySetting modelData

                setting: modelData
            }
        }
    }

    ChatPrivacyControls {
        privacy: privacy
    }

    DataControls {
        privacy: privacy
    }
}
