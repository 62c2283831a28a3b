import QtQuick
import Vyn

/// Shown above the list of chats while a reminder is due. Takes no space otherwise.
Item {
    id: bar

    required property ChatStore store

    /// Emitted to show all reminders.
    signal listWanted

    height: plate.item ? plate.height + Theme.space6 : 0

    ReminderTimeline {
        id: reminders

        store: bar.store
    }

    Loader {
        id: plate

        x: Theme.space12
        width: bar.width - 2 * x
        active: reminders.dueCount > 0

        sourceComponent: Rectangle {
            height: reminder.height + 2 * Theme.space10
            radius: Theme.fileCardRadius
            color: Theme.dueFill

            Clickable {
                id: reminder

                anchors.left: parent.left
                anchors.right: actions.left
                anchors.leftMargin: Theme.space10
                anchors.rightMargin: Theme.space8
                y: Theme.space10
                implicitHeight: contentItem.implicitHeight
                opacity: down ? Theme.pressedOpacity : 1
                text: qsTr("%1: %2").arg(reminders.dueChat).arg(SpokenText.of(reminders.duePreview))
                onClicked: reminders.open(reminders.due)

                contentItem: Column {
                    spacing: Theme.space4

                    Row {
                        spacing: Theme.space6

                        Icon {
                            id: clock

                            anchors.verticalCenter: parent.verticalCenter
                            size: 16
                            name: VynIcon.reminders
                            color: Theme.accent
                        }

                        Label {
                            width: Math.min(implicitWidth, reminder.width - clock.width - parent.spacing)
                            style: Label.Headline
                            color: Theme.accent
                            elide: Text.ElideRight
                            text: reminders.dueChat
                            Accessible.ignored: true
                        }
                    }

                    Label {
                        width: parent.width
                        style: Label.Callout
                        wrapMode: Text.Wrap
                        maximumLineCount: 2
                        elide: Text.ElideRight
                        text: reminders.duePreview
                        Accessible.ignored: true
                    }
                }

                FocusRing {
                    around: Theme.fileCardRadius
                    anchors.margins: -Theme.space6
                    visible: reminder.visualFocus
                }
            }

            Row {
                id: actions

                anchors.right: parent.right
                anchors.rightMargin: Theme.space6
                anchors.verticalCenter: parent.verticalCenter

                Action {
                    text: qsTr("All Reminders (%1 due)").arg(reminders.dueCount)
                    icon.name: VynIcon.reminders
                    onClicked: bar.listWanted()
                }

                Action {
                    text: qsTr("Dismiss reminder")
                    icon.name: "xmark"
                    actsOn: reminders.due
                    onClicked: reminders.dismiss(reminders.due)
                }
            }
        }
    }

    component Action: RoundButton {
        size: 24
        glass: false
        icon.width: 16
        icon.color: Theme.secondary
    }
}
