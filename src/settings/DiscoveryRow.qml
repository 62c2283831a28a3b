import QtQuick
import Vyn

/// Setting for who can find the user, for example by phone number.
Column {
    id: row

    required property DiscoverySetting setting
    readonly property bool known: setting.choice >= 0

    width: parent ? parent.width : implicitWidth

    PageRefresh {
        onDue: row.setting.startRefresh()
    }

    SettingsRow {
        title: row.setting.title

        Item {
            implicitWidth: 120
            height: 28

            PopupButton {
                visible: row.known
                enabled: !row.setting.saving
                text: row.setting.title
                titles: row.setting.choices
                currentIndex: row.setting.choice
                onActivated: index => row.setting.choose(index)
            }

            Spinner {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                visible: !row.known && !row.setting.failed
            }
        }
    }

    FailureRow {
        enabled: !row.setting.saving
        message: row.setting.failed ? qsTr("Couldn’t confirm this setting.") : ""
        onRetried: row.setting.startRefresh()
    }
}
