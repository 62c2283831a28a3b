import QtQuick
import Vyn

/// Connectors under a heading, each leading to its page.
SettingsGroup {
    id: group

    required property RowModelBase connectors

    signal chosen(provider: string)

    visible: connectors.count > 0

    Repeater {
        model: group.connectors

        Clickable {
            id: row

            required property string provider
            required property string name
            required property string account
            required property string setup
            required property string warning
            readonly property string standing: account || setup

            width: parent.width
            implicitHeight: Math.max(badge.height, texts.height) + 20
            text: name
            Accessible.description: standing + (standing && warning && ", ") + warning
            onClicked: group.chosen(provider)

            contentItem: Item {
                ConnectorIcon {
                    id: badge

                    anchors.left: parent.left
                    anchors.verticalCenter: parent.verticalCenter
                    provider: row.provider
                }

                Column {
                    id: texts

                    anchors.left: badge.right
                    anchors.leftMargin: Theme.space10
                    anchors.right: signs.left
                    anchors.rightMargin: Theme.space10
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: Theme.space2

                    Label {
                        width: parent.width
                        font.weight: Font.Medium
                        elide: Text.ElideRight
                        text: row.name
                        Accessible.ignored: true
                    }

                    Label {
                        width: parent.width
                        visible: text !== ""
                        style: Label.Callout
                        color: Theme.secondary
                        elide: Text.ElideMiddle
                        text: row.account
                        Accessible.ignored: true
                    }
                }

                Row {
                    id: signs

                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: Theme.space10

                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: text !== ""
                        style: Label.Caption
                        color: Theme.secondary
                        text: row.setup
                        Accessible.ignored: true
                    }

                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: row.warning !== ""
                        size: 17
                        name: "exclamationmark.circle.fill"
                        color: Theme.orange
                    }

                    Icon {
                        anchors.verticalCenter: parent.verticalCenter
                        size: 14
                        name: "chevron.right"
                        mirrored: row.mirrored
                        color: Theme.secondary
                    }
                }
            }

            FocusRing {
                anchors.margins: 1
                anchors.leftMargin: -Theme.space8
                anchors.rightMargin: -Theme.space8
                around: Theme.listRowRadius - 3
                visible: row.visualFocus
            }
        }
    }
}
