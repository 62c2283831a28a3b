import QtQuick
import Vyn

/// A permission of the program, with a link to the system settings where it can be changed.
SettingsRow {
    id: row

    required detail
    required property string status
    required property int page

    signal opened

    Clickable {
        id: button

        implicitWidth: content.implicitWidth
        implicitHeight: content.implicitHeight
        visible: row.status !== ""
        enabled: row.page >= 0
        opacity: down ? Theme.pressedOpacity : 1
        text: row.status
        Accessible.role: enabled ? Accessible.Button : Accessible.StaticText
        Accessible.name: qsTr("%1: %2").arg(row.title).arg(row.status)
        Tooltip.text: enabled ? qsTr("Open the system settings") : ""
        onClicked: row.opened()

        contentItem: Row {
            id: content

            spacing: 5

            Label {
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Callout
                font.weight: button.enabled ? Font.Medium : Font.Normal
                color: button.enabled ? Theme.accent : Theme.secondary
                text: row.status
                Accessible.ignored: true
            }

            Icon {
                anchors.verticalCenter: parent.verticalCenter
                visible: button.enabled
                size: 13
                name: "arrow.up.right"
                color: Theme.accent
            }
        }

        FocusRing {
            around: 4
            visible: button.visualFocus
        }
    }
}
