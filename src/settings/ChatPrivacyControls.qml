import QtQuick
import Vyn

/// Settings for what other people in chats can see, such as the online status.
Column {
    id: controls

    required property PrivacySettingsModel privacy
    readonly property bool known: privacy.states.length > 0

    width: parent ? parent.width : implicitWidth
    spacing: 14

    PageRefresh {
        onDue: controls.privacy.refresh()
    }

    Spinner {
        visible: !controls.known && controls.privacy.error === ""
    }

    DetailCard {
        visible: controls.known
        enabled: !controls.privacy.saving

        Repeater {
            model: [qsTr("Show Online Status"), qsTr("Show Last Seen"), qsTr("Send Read Receipts")]

            SettingsRow {
                id: row

                required property int index
                required property string modelData

                title: modelData

                Switch {
                    checked: controls.privacy.states[row.index] ?? false
                    onToggled: controls.privacy.change(row.index, !checked)
                }
            }
        }
    }

    Row {
        width: parent.width
        visible: controls.privacy.error !== ""
        spacing: Theme.space8

        OutcomeText {
            width: Math.min(implicitWidth, parent.width - reload.width - parent.spacing)
            anchors.verticalCenter: parent.verticalCenter
            color: Theme.secondary
            text: controls.privacy.error
        }

        Button {
            id: reload

            text: qsTr("Reload")
            onClicked: controls.privacy.refresh()
        }
    }
}
