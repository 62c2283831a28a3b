import QtQuick
import Vyn

/// The accounts saved on this computer, and a button to add another one. The parent decides what happens when
/// an account is selected.
FocusScope {
    id: view

    required property AppStateViewModel model

    signal chosen(string id)
    signal adding

    /// Moves the focus to a row. The button to add an account comes after the last row, and then the first
    /// row again. The buttons in the rows are skipped.
    function go(row: int) {
        const next = (row + list.count + 1) % (list.count + 1);
        if (next === list.count)
            return add.forceActiveFocus(Qt.TabFocusReason);
        list.currentIndex = next;
        list.currentItem.forceActiveFocus(Qt.TabFocusReason);
    }

    /// Takes the focus. If the list was opened by mouse, no row is marked before the first arrow key.
    function begin(reason: int) {
        (reason === Qt.MouseFocusReason ? content : list).forceActiveFocus(reason);
    }

    implicitHeight: content.height
    enabled: !model.busy && model.switchingID === ""

    Confirmation {
        id: removal

        property string account

        function ask(id: string, label: string) {
            account = id;
            title = qsTr("Remove %1 from this computer?").arg(label);
            open();
        }

        text: qsTr("This removes the saved sign-in, saved messages, reminders and recent chat cache on this computer. You can sign in again.")
        action: qsTr("Remove from This Computer")
        destructive: true
        onAccepted: view.model.startRemoval(account)
    }

    AccountListViewModel {
        id: saved

        model: view.model
    }

    Column {
        id: content

        width: parent.width
        Keys.forwardTo: RowKeys {
            view: list
            onStepped: offset => view.go(Math.max(0, Math.min((add.activeFocus ? list.count : list.currentIndex) + offset, list.count)))
        }
        Keys.onDownPressed: view.go(0)
        Keys.onUpPressed: view.go(-1)

        ListView {
            id: list

            width: parent.width
            height: Math.min(count, 5) * 56
            focus: true
            clip: interactive
            interactive: count > 5
            boundsBehavior: Flickable.StopAtBounds
            keyNavigationEnabled: false
            highlightMoveDuration: 0
            ScrollBar.vertical: ScrollBar {}
            model: saved.accounts

            delegate: AccountEntry {
                id: row

                required property int index
                required property string id
                required property string label
                required detail
                required property string photo
                required property bool active
                required property bool switching
                required property bool removable
                required property int unread

                width: list.width
                end: 24 + (badge.visible ? badge.width + Theme.space6 : 0)
                text: label
                Accessible.selected: active
                Accessible.description: unread > 0 ? qsTr("%1, %2 unread").arg(detail).arg(unread) : detail
                onClicked: view.chosen(id)
                onActiveFocusChanged: if (activeFocus) list.currentIndex = index
                Keys.onUpPressed: view.go(index - 1)
                Keys.onDownPressed: view.go(index + 1)

                ChatAvatar {
                    size: 32
                    name: row.label
                    url: row.photo
                }

                CountBadge {
                    id: badge

                    parent: row
                    anchors.right: parent.right
                    anchors.rightMargin: Theme.space4 + 28 + Theme.space2
                    anchors.verticalCenter: parent.verticalCenter
                    count: row.unread
                }

                Item {
                    parent: row
                    anchors.right: parent.right
                    anchors.rightMargin: Theme.space4
                    width: 28
                    height: parent.height

                    // Fills the check mark, which is a hole in the icon.
                    Rectangle {
                        anchors.centerIn: parent
                        visible: row.active
                        width: 12
                        height: 12
                        radius: 6
                        color: Theme.accentText
                    }

                    Icon {
                        anchors.centerIn: parent
                        visible: row.active
                        size: 18
                        name: "checkmark.circle.fill"
                        color: Theme.mint
                    }

                    Spinner {
                        anchors.centerIn: parent
                        visible: row.switching
                    }

                    RoundButton {
                        anchors.centerIn: parent
                        size: 28
                        glass: false
                        visible: row.removable
                        icon.name: "minus.circle"
                        icon.width: 15
                        icon.color: Theme.secondary
                        text: qsTr("Remove %1 from this computer").arg(row.label)
                        Tooltip.text: qsTr("Remove from this computer…")
                        onClicked: removal.ask(row.id, row.label)
                    }
                }
            }
        }

        Item {
            width: parent.width
            height: 7

            Separator {
                anchors.centerIn: parent
                width: parent.width - 2 * Theme.space10
            }
        }

        AccountEntry {
            id: add

            width: parent.width
            implicitHeight: 38
            style: Label.Body
            text: qsTr("Add another account")
            onClicked: view.adding()
            Keys.onUpPressed: view.go(list.count - 1)

            Icon {
                anchors.centerIn: parent
                name: "plus"
                color: Theme.secondary
            }
        }
    }
}
