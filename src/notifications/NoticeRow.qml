import QtQuick
import Vyn

/// One notice: what happened, who did it and when.
PanelRow {
    id: row

    required property string heading
    required property string detail
    required property string symbol
    required property string time
    required property bool unread
    /// The whole text is visible.
    property bool expanded: false
    /// For screen readers.
    readonly property var facts: [detail, row.time, unread ? qsTr("Unread") : ""]
    readonly property string summary: facts.filter(fact => fact !== "").join(", ")

    text: row.heading
    Accessible.description: summary

    contentItem: Item {
        implicitHeight: Math.max(disc.height, lines.height)

        Rectangle {
            id: disc

            width: 28
            height: 28
            radius: height / 2
            color: Theme.quaternary

            Icon {
                anchors.centerIn: parent
                name: row.symbol
                color: Theme.secondary
            }
        }

        Column {
            id: lines

            anchors.left: disc.right
            anchors.leftMargin: Theme.space10
            anchors.right: parent.right
            spacing: Theme.space4

            Item {
                width: parent.width
                height: what.height

                Label {
                    id: what

                    anchors.left: parent.left
                    anchors.right: when.left
                    anchors.rightMargin: Theme.space4
                    font.weight: Font.Medium
                    elide: Text.ElideRight
                    text: row.heading
                    Accessible.ignored: true
                }

                Label {
                    id: when

                    anchors.right: dot.left
                    anchors.rightMargin: row.unread ? Theme.space8 : 0
                    anchors.baseline: what.baseline
                    style: Label.Caption
                    color: Theme.secondary
                    text: row.time
                    Accessible.ignored: true
                }

                Dot {
                    id: dot

                    anchors.right: parent.right
                    anchors.verticalCenter: when.verticalCenter
                    width: row.unread ? 7 : 0
                    height: 7
                }
            }

            Label {
                width: parent.width
                visible: text !== ""
                color: Theme.secondary
                wrapMode: Text.Wrap
                maximumLineCount: row.expanded ? undefined : 2
                elide: Text.ElideRight
                text: row.detail
                Accessible.ignored: true
            }
        }
    }
}
