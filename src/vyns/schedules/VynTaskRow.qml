import QtQuick
import Vyn

/// An agent's tasks in one place, each with what can be done about it.
Column {
    id: group

    required property string title
    required property VynSchedules tasks
    required property RowModelBase rows
    /// They run on the person's computer.
    property bool local: false

    signal timeWanted(string task, scheduleTime clock)

    width: parent ? parent.width : implicitWidth
    visible: rows.count > 0
    spacing: Theme.space8

    Label {
        x: Theme.space4
        style: Label.Headline
        text: group.title
        Accessible.role: Accessible.Heading
    }

    DetailCard {
        shadow: false

        Repeater {
            model: group.rows

            Item {
                id: row

                required property string task
                required property string title
                required property string status
                required property bool running
                required property bool canPause
                required property bool canMove
                required property scheduleTime clock

                width: parent ? parent.width : 0
                height: texts.height + 24

                Column {
                    id: texts

                    anchors.left: parent.left
                    anchors.right: actions.left
                    anchors.rightMargin: actions.width > 0 ? 10 : 0
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: Theme.space4

                    Label {
                        width: parent.width
                        font.weight: Font.Medium
                        wrapMode: Text.Wrap
                        maximumLineCount: 2
                        elide: Text.ElideRight
                        text: row.title
                        Tooltip.text: truncated ? text : ""
                    }

                    Label {
                        width: parent.width
                        style: Label.Callout
                        color: Theme.secondary
                        wrapMode: Text.Wrap
                        text: row.status
                    }
                }

                Row {
                    id: actions

                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: 5

                    RoundButton {
                        anchors.verticalCenter: parent.verticalCenter
                        size: 28
                        glass: false
                        visible: row.canMove
                        enabled: group.tasks.canChange
                        text: qsTr("Change time")
                        icon.name: "clock.arrow.circlepath"
                        icon.color: Theme.secondary
                        Accessible.description: row.title
                        onClicked: group.timeWanted(row.task, row.clock)
                    }

                    Button {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 74
                        height: 26
                        visible: row.canPause
                        enabled: group.tasks.canChange
                        text: row.running ? qsTr("Pause") : qsTr("Resume")
                        Accessible.description: row.title
                        onClicked: group.tasks.toggle(row.task, group.local)
                    }
                }
            }
        }
    }
}
