import QtQuick
import Vyn

/// The list of settings pages, with a search field.
Rectangle {
    id: list

    required property SettingsViewModel settings
    /// Rows are lower if the window isn't high enough.
    readonly property real rowHeight: Math.max(28, Math.min(36, (height - rows.y - 52) / Math.max(settings.pages.count, 1)))

    function choose(page: int) {
        settings.choose(page);
        search.focus = false;
    }

    implicitWidth: 232
    color: Theme.sidebar

    DragArea {
        width: parent.width
        height: search.y
    }

    Label {
        x: 24
        y: 43
        style: Label.Title2
        text: qsTr("Settings")
        Accessible.role: Accessible.Heading
    }

    SearchField {
        id: search

        x: 14
        y: 85
        width: parent.width - 2 * x
        compact: true
        scope: qsTr("Search settings")
        leftPadding: mirrored ? 54 : sides + iconRoom
        rightPadding: mirrored ? sides + iconRoom : 54
        value: list.settings.search
        onEdited: value => list.settings.search = value
        Keys.onEscapePressed: {
            clear();
            focus = false;
        }
        Keys.onReturnPressed: list.settings.shown >= 0 && list.choose(list.settings.shown)
        Keys.onEnterPressed: list.settings.shown >= 0 && list.choose(list.settings.shown)

        Clickable {
            anchors.right: parent.right
            anchors.rightMargin: Theme.space12
            anchors.verticalCenter: parent.verticalCenter
            implicitWidth: hint.implicitWidth
            implicitHeight: 20
            visible: search.written === ""
            text: qsTr("Search settings")
            onClicked: search.forceActiveFocus(Qt.ShortcutFocusReason)

            contentItem: Label {
                id: hint

                style: Label.Caption
                font.weight: Font.Medium
                color: Theme.secondary
                verticalAlignment: Text.AlignVCenter
                text: qsTr("Ctrl F")
                Accessible.ignored: true
            }

            FocusRing {
                around: 4
                visible: parent.visualFocus
            }
        }

        ClearButton {
            field: search
        }
    }

    Shortcut {
        sequence: "Ctrl+F"
        onActivated: search.forceActiveFocus(Qt.ShortcutFocusReason)
    }

    Column {
        id: rows

        anchors.top: search.bottom
        anchors.topMargin: 14
        x: 14
        width: parent.width - 2 * x

        Repeater {
            id: pages

            function go(index: int): bool {
                const next = itemAt(index);
                next?.button.forceActiveFocus(Qt.TabFocusReason);
                return next !== null;
            }

            model: list.settings.pages

            Column {
                id: place

                readonly property Item button: row
                required property int index
                required property int page
                required property string title
                required property string icon

                width: parent.width

                Label {
                    visible: place.page === SettingsViewModel.Chats
                    x: 10
                    height: implicitHeight
                    topPadding: list.settings.searching ? 4 : 16
                    bottomPadding: 6
                    style: Label.Callout
                    font.weight: Font.DemiBold
                    color: Theme.secondary
                    text: qsTr("Features")
                    Accessible.role: Accessible.Heading
                }

                Clickable {
                    id: row

                    readonly property bool selected: place.page === list.settings.shown

                    width: parent.width
                    implicitHeight: list.rowHeight
                    text: place.title
                    Accessible.role: Accessible.ListItem
                    Accessible.selectable: true
                    Accessible.selected: selected
                    // Qt 6.4 always reports a button's own role, and screen readers don't read its selection.
                    Accessible.description: selected ? qsTr("Selected") : ""
                    onClicked: list.choose(place.page)
                    Keys.onUpPressed: event => event.accepted = pages.go(place.index - 1)
                    Keys.onDownPressed: event => event.accepted = pages.go(place.index + 1)

                    background: Rectangle {
                        radius: Theme.listRowRadius
                        color: row.selected ? Theme.rowSelected : row.hovered ? Theme.rowHover : "transparent"

                        FocusRing {
                            around: parent.radius
                            visible: row.visualFocus
                        }
                    }

                    contentItem: Item {
                        PreferenceIcon {
                            x: 10
                            anchors.verticalCenter: parent.verticalCenter
                            icon: place.icon
                            color: row.selected ? Theme.ink : Theme.secondary
                        }

                        Label {
                            x: 36
                            width: parent.width - x - 10
                            anchors.verticalCenter: parent.verticalCenter
                            elide: Text.ElideRight
                            font.weight: row.selected ? Font.Medium : Font.Normal
                            text: place.title
                            Accessible.ignored: true
                        }
                    }
                }
            }
        }
    }
}
