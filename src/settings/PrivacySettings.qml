import QtQuick
import Vyn

/// Who finds the person, what others see, and what becomes of the data.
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
