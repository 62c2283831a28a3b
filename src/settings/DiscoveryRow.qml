import QtQuick
import Vyn

/// Setting for who can find the user, for example by phone number.
Column {
    id: row

    required property DiscoverySetting setting
    property bool begun: false
    readonly property bool active: begun && Window.active
    readonly property bool known: setting.choice >= 0

    function refresh() {
        if (active || !known)
            setting.startRefresh();
    }

    width: parent ? parent.width : implicitWidth
    onActiveChanged: refresh()
    Component.onCompleted: {
        begun = true;
        if (!active)
            refresh();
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
