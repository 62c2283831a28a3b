import QtQuick
import Vyn

/// A month of a chat. Selecting a day opens its first message.
Column {
    id: calendar

    required property Conversation conversation

    signal found(string message)

    /// Moves the focus to the days.
    function reach() {
        days.reach();
    }

    width: 258
    spacing: Theme.space10

    HistoryCalendarModel {
        id: model

        conversation: calendar.conversation
        onFound: message => calendar.found(message)
    }

    Item {
        width: parent.width
        height: 28

        Turn {
            text: qsTr("Previous month")
            icon.name: "chevron.left"
            onClicked: model.changeMonth(-1)
        }

        PopupButton {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 146
            text: qsTr("Month")
            titles: model.months
            currentIndex: model.monthIndex
            onActivated: index => model.chooseMonth(index)
        }

        Turn {
            anchors.right: parent.right
            enabled: !model.atLastMonth
            text: qsTr("Next month")
            icon.name: "chevron.right"
            onClicked: model.changeMonth(1)
        }
    }

    MonthGrid {
        id: days

        month: model.month
        marked: model.marked
        last: model.today
        onMonthWanted: day => model.showMonth(day)
        onPicked: day => model.find(day)
    }

    Spinner {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: model.searching
    }

    OutcomeText {
        anchors.horizontalCenter: parent.horizontalCenter
        style: Label.Callout
        color: Theme.secondary
        text: model.status
    }

    component Turn: RoundButton {
        size: 28
        glass: false
        icon.width: 17
    }
}
