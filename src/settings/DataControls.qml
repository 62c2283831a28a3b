import QtQuick
import Vyn

/// Settings for the use of the account's data, and its export.
SettingsGroup {
    id: group

    required property PrivacySettingsModel privacy

    title: qsTr("Data Controls")

    SettingsRow {
        visible: group.privacy.offersTraining
        enabled: !group.privacy.saving
        title: qsTr("Improve Vyn OS for Everyone")
        detail: qsTr("Allow your data to be used for future model training.")

        Switch {
            checked: group.privacy.training
            onToggled: group.privacy.allowTraining(!checked)
        }
    }

    SettingsRow {
        title: qsTr("Export Data")
        detail: qsTr("Sign in on the web to download your chat history.")

        LinkButton {
            text: qsTr("Open in Browser")
            Accessible.role: Accessible.Link
            onClicked: Qt.openUrlExternally(group.privacy.exportAddress)
        }
    }
}
