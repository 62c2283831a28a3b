import QtQuick
import Vyn

/// A calendar to choose a day in.
Popover {
    id: popover

    property date chosen
    property date month

    signal picked(date day)

    padding: Theme.space16
    onAboutToShow: month = chosen
    onVisibleChanged: {
        if (visible)
            grid.reach();
    }

    Column {
        spacing: Theme.space10

        Item {
            width: grid.width
            height: 28

            RoundButton {
                size: 28
                glass: false
                text: qsTr("Previous month")
                icon.name: "chevron.left"
                onClicked: grid.changeMonth(-1)
            }

            Label {
                anchors.centerIn: parent
                style: Label.Headline
                text: grid.title
                Accessible.role: Accessible.Heading
            }

            RoundButton {
                anchors.right: parent.right
                size: 28
                glass: false
                text: qsTr("Next month")
                icon.name: "chevron.right"
                onClicked: grid.changeMonth(1)
            }
        }

        MonthGrid {
            id: grid

            chosen: popover.chosen
            month: popover.month
            onMonthWanted: day => popover.month = day
            onPicked: day => popover.picked(day)
        }
    }
}
