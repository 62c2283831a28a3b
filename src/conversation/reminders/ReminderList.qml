import QtQuick
import Vyn

/// All reminders of the account: first the upcoming ones, then the earlier ones. As high as its content.
Column {
    id: list

    required property ChatStore store
    /// In a popover the cards have no fill and no shadow.
    property bool flat: false
    /// The space above the text that is shown if there are no reminders.
    property real emptyInset: 0

    /// Emitted before the message of a reminder is shown.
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
