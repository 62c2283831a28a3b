import QtQuick
import Vyn

/// The days of a month below the names of the weekdays. The arrow keys move from day to day, Page Up and Page
/// Down from month to month. Any time of a day stands for the day, and signals pass its first moment.
Column {
    id: grid

    /// Any day in the month.
    property alias month: model.month
    property alias chosen: model.chosen
    /// The days to highlight.
    property alias marked: model.marked
    /// Later days can't be chosen.
    property alias last: model.last
    /// The name of the month, with its year.
    readonly property alias title: model.title

    signal picked(date day)
    /// Emitted to show another month, which contains this day. The focus may be on that day.
    signal monthWanted(date day)

    /// Shows the month that comes this number of months later.
    function changeMonth(months: int) {
        model.changeMonth(months);
    }

    /// Moves the focus to the current day.
    function reach() {
        days.itemAt(model.reached)?.forceActiveFocus(Qt.TabFocusReason);
    }

    spacing: 4
    Keys.onPressed: event => {
        const forward = LayoutMirroring.enabled ? -1 : 1;
        const steps = {
            [Qt.Key_Left]: [-forward, 0],
            [Qt.Key_Right]: [forward, 0],
            [Qt.Key_Up]: [-7, 0],
            [Qt.Key_Down]: [7, 0],
            [Qt.Key_PageUp]: [0, -1],
            [Qt.Key_PageDown]: [0, 1]
        }[event.key];
        if (!steps)
            return;
        event.accepted = true;
        model.moveFocus(...steps);
        reach();
    }

    MonthGridModel {
        id: model

        onMonthWanted: day => grid.monthWanted(day)
    }

    Row {
        spacing: Theme.space8

        Repeater {
            model: model.weekdays

            Label {
                required property string modelData

                width: 30
                height: 24
                style: Label.Caption
                color: Theme.secondary
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
                text: modelData
            }
        }
    }

    Grid {
        columns: 7
        columnSpacing: Theme.space8
        rowSpacing: 4

        Repeater {
            id: days

            model: model.days

            Clickable {
                id: day

                required property int place
                required property string number
                required property string name
                required property bool marked
                required property bool chosen
                required property bool available

                width: 30
                height: 30
                enabled: available
                focusPolicy: place === model.reached || activeFocus ? Qt.TabFocus : Qt.NoFocus
                text: name
                Accessible.ignored: number === ""
                onClicked: grid.picked(model.dayAt(place))

                background: Rectangle {
                    radius: 15
                    color: day.chosen ? Theme.accentFill : day.marked ? Theme.dayMarked : day.hovered && day.enabled ? Theme.rowHover : "transparent"

                    FocusRing {
                        anchors.margins: -2
                        around: 14
                        visible: day.activeFocus
                    }
                }

                contentItem: Label {
                    style: Label.Callout
                    color: day.chosen ? Theme.accentText : Theme.ink
                    horizontalAlignment: Text.AlignHCenter
                    verticalAlignment: Text.AlignVCenter
                    text: day.number
                }
            }
        }
    }
}
