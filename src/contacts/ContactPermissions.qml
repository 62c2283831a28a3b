import QtQuick
import Vyn

/// The permissions of a contact: how much the user's agent may tell them, and some switches. They only change
/// after the service has confirmed it.
Sheet {
    id: sheet

    required property ContactsStore directory

    implicitWidth: 400
    padding: 0
    topPadding: 0
    mainButton: null

    ContactPermissionsModel {
        id: permissions

        directory: sheet.directory
    }

    contentItem: Column {
        bottomPadding: 18

        Item {
            width: parent.width
            height: 52

            Label {
                x: 18
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Title2
                text: qsTr("Permissions")
                Accessible.role: Accessible.Heading
            }

            DetailClose {
                anchors.right: parent.right
                anchors.rightMargin: 18
                anchors.verticalCenter: parent.verticalCenter
                focus: true
                onClicked: sheet.close()
            }
        }

        Button {
            x: 18
            visible: sheet.directory.preferenceError
            text: qsTr("Retry")
            onClicked: permissions.retry()
        }

        Label {
            x: 18
            visible: !sheet.directory.preferenceError && !permissions.available
            color: Theme.secondary
            text: qsTr("Permissions unavailable")
        }

        DetailCard {
            x: 18
            width: parent.width - 36
            visible: !sheet.directory.preferenceError && permissions.available
            enabled: !sheet.directory.savingPreferences
            shadow: false

            SettingsRow {
                visible: permissions.hasLevel
                title: qsTr("What your Vyn can share")
                detail: permissions.levelDetail

                PopupButton {
                    titles: permissions.levels
                    hints: permissions.levelDetails
                    currentIndex: permissions.level
                    onActivated: index => permissions.chooseLevel(index)
                }
            }

            Repeater {
                model: permissions.settings

                SettingsRow {
                    id: setting

                    required property int index
                    required property string modelData

                    title: modelData

                    Switch {
                        checked: permissions.values[setting.index]
                        onToggled: permissions.changeSetting(setting.index, !checked)
                    }
                }
            }
        }
    }
}
