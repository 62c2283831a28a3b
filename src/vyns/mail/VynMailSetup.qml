import QtQuick
import Vyn

/// Offers to turn on mail for an agent, or shows why that isn't possible.
Item {
    id: setup

    required property VynMail mail
    readonly property bool possible: mail.setupIssue === "" && mail.address !== ""

    Column {
        anchors.centerIn: parent
        width: parent.width - 40
        spacing: 15

        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            size: 36
            name: "envelope"
            color: Theme.secondary
        }

        Label {
            width: parent.width
            visible: !setup.possible
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            color: Theme.secondary
            text: setup.mail.setupIssue || qsTr("Update this Vyn’s username in Profile to set up Mail.")
        }

        Column {
            width: parent.width
            visible: setup.possible
            spacing: 5

            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                color: Theme.secondary
                text: qsTr("Address after setup")
            }

            SelectableText {
                width: parent.width
                style: Label.Headline
                horizontalAlignment: TextEdit.AlignHCenter
                wrapMode: TextEdit.WrapAnywhere
                text: setup.mail.address
            }
        }

        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: setup.possible
            enabled: !setup.mail.busy
            kind: Button.Main
            text: qsTr("Turn on Mail")
            onClicked: setup.mail.setEnabled(true)
        }
    }
}
