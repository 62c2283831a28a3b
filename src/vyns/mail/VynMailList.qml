import QtQuick
import Vyn

/// The messages of one folder, the newest first.
Item {
    id: list

    required property VynMail mail
    required property VynMailFolder folder

    signal opened(string mail)

    RowList {
        id: rows

        anchors.fill: parent
        spacing: 0
        model: list.folder.rows
        Accessible.name: qsTr("Mail")

        delegate: VynMailRow {
            required property string mail

            onClicked: list.opened(mail)
        }

        footer: Item {
            width: rows.width
            height: list.folder.more ? 56 : 0

            Button {
                anchors.centerIn: parent
                visible: list.folder.more && !list.mail.loadsOlder
                enabled: !list.mail.busy
                text: qsTr("Load older")
                onClicked: {
                    if (visualFocus)
                        rows.takeOver();
                    list.mail.loadOlder();
                }
            }

            Spinner {
                anchors.centerIn: parent
                visible: list.folder.more && list.mail.loadsOlder
            }
        }
    }

    Label {
        anchors.centerIn: parent
        visible: list.folder.rows.count === 0 && !list.mail.busy && list.mail.error === ""
        color: Theme.secondary
        text: qsTr("No email")
    }

    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.RightButton
        onClicked: menu.make(list).popup()
    }

    PopupFactory {
        id: menu

        Menu {
            MenuItem {
                enabled: !list.mail.busy
                text: qsTr("Refresh")
                shortcutText: "Ctrl R"
                onTriggered: list.mail.refresh()
            }
        }
    }
}
