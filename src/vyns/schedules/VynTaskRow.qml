import QtQuick
import Vyn

/// A scheduled task with its buttons. The rows of a section share a background.
ListRow {
    id: row

    required property VynSchedules tasks
    required property string task
    required property bool local
    required property string title
    required property string status
    required property bool running
    required property bool canPause
    required property bool canMove
    required property scheduleTime clock
    readonly property bool isFirst: ListView.previousSection !== ListView.section
    readonly property bool isLast: ListView.nextSection !== ListView.section

    signal timeWanted

    height: plate.height + (isLast ? Theme.space16 : 0)
    Accessible.name: title
    Accessible.description: status
    onClicked: UserInput.usesKeyboard() && canMove && tasks.canChange && timeWanted()

    Item {
        id: plate

        width: parent.width
        height: texts.height + 25
        clip: true

        Surface {
            y: row.isFirst ? 0 : -radius
            width: parent.width
            height: parent.height - y + (row.isLast ? 0 : radius)
            shadow: false
        }

        Separator {
            x: Theme.cardInset
            width: parent.width - 2 * x
            visible: !row.isFirst
        }

        FocusRing {
            anchors.margins: Theme.space4
            around: Theme.listRowRadius
            visible: row.reached
        }

        Column {
            id: texts

            x: Theme.cardInset
            anchors.verticalCenter: parent.verticalCenter
            width: actions.x - x - (actions.width > 0 ? 10 : 0)
            spacing: Theme.space4

            Label {
                width: parent.width
                font.weight: Font.Medium
                wrapMode: Text.Wrap
                maximumLineCount: 2
                elide: Text.ElideRight
                text: row.title
                Accessible.ignored: true
                Tooltip.text: truncated ? text : ""
            }

            Label {
                width: parent.width
                style: Label.Callout
                color: Theme.secondary
                wrapMode: Text.Wrap
                text: row.status
                Accessible.ignored: true
            }
        }

        Row {
            id: actions

            anchors.right: parent.right
            anchors.rightMargin: Theme.cardInset
            anchors.verticalCenter: parent.verticalCenter
            spacing: 5

            RoundButton {
                anchors.verticalCenter: parent.verticalCenter
                size: 28
                glass: false
                visible: row.canMove
                enabled: row.tasks.canChange
                text: qsTr("Change time")
                icon.name: "clock.arrow.circlepath"
                icon.color: Theme.secondary
                Accessible.description: row.title
                focusPolicy: activeFocus || row.present ? Qt.TabFocus : Qt.NoFocus
                onClicked: row.timeWanted()
            }

            Button {
                anchors.verticalCenter: parent.verticalCenter
                width: 74
                height: 26
                visible: row.canPause
                enabled: row.tasks.canChange
                text: row.running ? qsTr("Pause") : qsTr("Resume")
                Accessible.description: row.title
                focusPolicy: activeFocus || row.present ? Qt.TabFocus : Qt.NoFocus
                onClicked: row.tasks.toggle(row.task, row.local)
            }
        }
    }
}
