import QtQuick
import Vyn

/// Every reminder of the account: those to come, then those that were due. It is as high as they are.
Column {
    id: list

    required property ChatStore store
    /// In a popover the cards have no fill and no shadow.
    property bool flat: false
    /// Above the words that stand for no reminders.
    property real emptyInset: 0

    /// The message of a reminder is about to be shown.
    signal opened

    width: parent ? parent.width : implicitWidth
    topPadding: nothing.visible ? emptyInset : 0
    spacing: Theme.space24

    ReminderTimeline {
        id: reminders

        store: list.store
    }

    EmptyState {
        id: nothing

        width: parent.width
        visible: reminders.upcoming.count + reminders.earlier.count === 0
        icon: VynIcon.reminders
        title: qsTr("No reminders")
        description: qsTr("Right-click a message and choose Remind Me.")
    }

    Label {
        width: parent.width
        visible: reminders.permissionWarning
        style: Label.Callout
        color: Theme.secondary
        wrapMode: Text.Wrap
        text: qsTr("Your system’s notifications are unavailable. Reminders will still appear in Chats.")
    }

    Group {
        title: qsTr("Upcoming")
        members: reminders.upcoming
    }

    Group {
        title: qsTr("Earlier")
        members: reminders.earlier
    }

    component Group: SettingsGroup {
        id: group

        required property RowModelBase members

        visible: members.count > 0
        shadow: !list.flat

        Repeater {
            model: group.members

            ReminderItem {
                onClicked: {
                    list.opened();
                    reminders.open(reminder);
                }
                onRemoved: reminders.remove(reminder)
            }
        }
    }
}
