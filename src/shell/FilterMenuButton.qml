import QtQuick
import Vyn

/// Filters the list below the search field.
RoundButton {
    id: button

    /// Each filter has a `title` and an `icon`. The first one shows everything.
    required property var filters
    required property int selection
    property bool marksAllRead: false

    signal chosen(int filter)
    signal markingAllRead
    signal refreshing

    size: 28
    glass: false
    icon.name: "line.3.horizontal.decrease"
    icon.width: 16
    isOpen: menu.active
    icon.color: isOpen || selection !== 0 ? Theme.accent : Theme.secondary
    Accessible.description: filters[selection].title
    onClicked: {
        menu.active = true;
        menu.item.openUnder(button);
    }

    Loader {
        id: menu

        active: false

        sourceComponent: Menu {
            endsWithControl: true
            gap: 11
            onClosed: menu.active = false

            MenuHeading {
                text: qsTr("Show")
            }

            Repeater {
                model: button.filters

                MenuItem {
                    required property int index
                    required property var modelData

                    text: modelData.title
                    icon.name: modelData.icon
                    checked: index === button.selection
                    onTriggered: button.chosen(index)
                }
            }

            MenuSeparator {}

            MenuItem {
                offered: button.marksAllRead
                text: qsTr("Mark All as Read")
                icon.name: "checkmark.circle"
                onTriggered: button.markingAllRead()
            }

            MenuItem {
                text: qsTr("Refresh")
                shortcutText: qsTr("Ctrl R")
                icon.name: "arrow.clockwise"
                onTriggered: button.refreshing()
            }
        }
    }
}
