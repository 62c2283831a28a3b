import QtQuick
import Vyn

/// The page of a connector: its description, the connected account and its permissions.
PageColumn {
    id: page

    required property ConnectorsModel list

    inset: Math.max(34, (width - 362) / 2)
    topPadding: 28
    bottomPadding: 28
    spacing: 21

    ConnectorDetailModel {
        id: connector

        list: page.list
    }

    Confirmation {
        id: question

        title: connector.question
        text: connector.consequence
        action: qsTr("Disconnect")
        destructive: true
        onAccepted: page.list.disconnectSelected()
    }

    Column {
        width: parent.width
        spacing: Theme.space12

        ConnectorIcon {
            anchors.horizontalCenter: parent.horizontalCenter
            size: 74
            provider: connector.provider

            Shadow {
                radius: parent.radius
            }
        }

        Label {
            width: parent.width
            style: Label.Display
            font.pixelSize: 25
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: connector.name
            Accessible.role: Accessible.Heading
        }

        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(350, parent.width)
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            color: Theme.secondary
            text: connector.description
        }
    }

    Column {
        width: parent.width
        spacing: Theme.space14

        Label {
            width: parent.width
            visible: text !== ""
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            color: Theme.secondary
            text: connector.note
        }

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: connector.action !== "" || connector.connected
            spacing: Theme.space16

            // The program doesn't notice if the page in the browser is closed, so the user can cancel here.
            Button {
                width: implicitWidth + 6
                height: 36
                visible: page.list.signingIn
                text: qsTr("Cancel")
                onClicked: page.list.load()
            }

            Button {
                width: implicitWidth + 6
                height: 36
                visible: text !== "" && !page.list.signingIn
                enabled: !page.list.busy
                kind: Button.Accent
                text: connector.action
                onClicked: page.list.connectSelected()
            }

            Button {
                width: implicitWidth + 6
                height: 36
                visible: connector.connected
                enabled: !page.list.busy
                ink: Theme.red
                text: qsTr("Disconnect…")
                onClicked: question.open()
            }
        }

        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: connector.choosesFiles
            enabled: !page.list.busy
            icon.name: "arrow.up.right"
            text: qsTr("Choose files on the web")
            onClicked: connector.chooseFiles()
        }

        Label {
            width: parent.width
            visible: connector.choosesFiles
            style: Label.Callout
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            color: Theme.secondary
            text: qsTr("Check that you’re signed in as %1 in your browser.").arg(page.list.account)
        }
    }

    SettingsGroup {
        title: connector.connected ? qsTr("Connection") : qsTr("About this connector")

        Item {
            width: parent.width
            implicitHeight: 44
            visible: connector.connected
            Accessible.role: Accessible.StaticText
            Accessible.name: qsTr("Status")
            Accessible.description: connector.status

            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Status")
                Accessible.ignored: true
            }

            IconNote {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                iconName: connector.healthy ? "checkmark.circle.fill" : "exclamationmark.circle.fill"
                ink: connector.healthy ? Theme.green : Theme.orange
                text: connector.status
                Accessible.ignored: true
            }
        }

        Item {
            width: parent.width
            implicitHeight: Math.max(44, account.height + 20)
            visible: connector.connected && connector.account !== ""

            Label {
                id: accountTitle

                anchors.verticalCenter: parent.verticalCenter
                text: qsTr("Account")
            }

            SelectableText {
                id: account

                anchors.left: accountTitle.right
                anchors.leftMargin: Theme.space14
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                horizontalAlignment: TextEdit.AlignRight
                maximumLineCount: 2
                ink: Theme.secondary
                text: connector.account
            }
        }

        Repeater {
            model: connector.facts

            DetailRow {
                required value
            }
        }

        Item {
            width: parent.width
            implicitHeight: access.height + 20
            visible: connector.accessTitle !== ""

            Column {
                id: access

                y: 10
                width: parent.width
                spacing: Theme.space4

                Label {
                    width: parent.width
                    font.weight: Font.Medium
                    wrapMode: Text.Wrap
                    text: connector.accessTitle
                }

                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    color: Theme.secondary
                    text: connector.accessDetail
                }
            }
        }
    }

    SettingsGroup {
        title: qsTr("Access")
        visible: connector.capabilities.count > 0

        Repeater {
            model: connector.capabilities

            Item {
                id: capability

                required property string label
                required property bool granted

                width: parent.width
                implicitHeight: Math.max(44, words.height + 20)
                Accessible.role: Accessible.StaticText
                Accessible.name: label
                Accessible.description: granted ? qsTr("Allowed") : qsTr("Not allowed")

                Label {
                    id: words

                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width - 32
                    wrapMode: Text.Wrap
                    text: capability.label
                    Accessible.ignored: true
                }

                Icon {
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    size: 18
                    name: capability.granted ? "checkmark.circle.fill" : "minus.circle"
                    color: capability.granted ? Theme.green : Theme.secondary
                }
            }
        }
    }

    Label {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        color: Theme.secondary
        text: connector.remark
    }
}
