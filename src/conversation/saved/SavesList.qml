import QtQuick
import QtQuick.Templates as T
import Vyn

/// The saved messages: a list at the left, and the selected messages in full beside it.
FocusScope {
    id: page

    required property ChatStore store
    /// The item that contains the buttons for the selected messages.
    required property Item toolbar

    ChatTheme {
        id: look
    }

    SavesListModel {
        id: saves

        store: page.store
        query: search.written
    }

    Surface {
        id: buttons

        parent: page.toolbar
        anchors.fill: parent
        material: Surface.Glass

        Row {
            anchors.centerIn: parent
            spacing: Theme.space8

            Action {
                text: qsTr("Forward")
                icon.name: VynIcon.forward
                enabled: saves.canForward
                onClicked: forwardSheet.make(page).open()
            }

            Action {
                text: qsTr("Delete from Saves")
                icon.name: VynIcon.remove
                enabled: saves.shown.count > 0
                onClicked: question.createObject(page).open()
            }
        }
    }

    component Action: RoundButton {
        size: 28
        glass: false
    }

    Rectangle {
        width: grip.paneWidth
        height: parent.height
        color: Theme.sidebar

        SavesSearch {
            id: search

            x: Theme.space12
            y: Theme.space12
            width: parent.width - 2 * x
            results: list.rows
            Keys.onDownPressed: list.enter()
        }

        RowList {
            id: list

            function choose(row: int, modifiers: int) {
                if (modifiers & Qt.ControlModifier)
                    saves.toggle(row);
                else if (modifiers & Qt.ShiftModifier)
                    saves.extend(row);
                else
                    saves.choose(row);
            }

            anchors.top: search.bottom
            anchors.topMargin: Theme.space8
            anchors.bottom: parent.bottom
            x: Theme.space10
            width: parent.width - 2 * x
            focus: true
            spacing: Theme.space6
            rows.bottomMargin: Theme.space10
            model: saves.rows
            selected: saves.current
            onMoved: (row, modifiers) => choose(row, modifiers & Qt.ShiftModifier)
            Accessible.name: qsTr("Saved messages")
            Keys.onPressed: event => {
                if (!event.matches(StandardKey.SelectAll))
                    return;
                event.accepted = true;
                saves.chooseAll();
            }

            delegate: SavedRow {
                width: list.width
                focused: index === list.reached
                onClicked: modifiers => {
                    list.forceActiveFocus(Qt.MouseFocusReason);
                    list.touch(index);
                    list.choose(index, modifiers);
                }
            }
        }

        Label {
            anchors.centerIn: list
            visible: search.written !== "" && saves.rows.count === 0
            color: Theme.secondary
            text: qsTr("No matches")
        }

        Separator {
            anchors.right: parent.right
            height: parent.height
            upright: true
        }
    }

    Item {
        id: detail

        x: grip.paneWidth
        width: parent.width - x
        height: parent.height

        FailureText {
            id: problem

            x: Theme.space16
            y: visible ? Theme.space16 : 0
            width: parent.width - 2 * x
            height: implicitHeight * visible
            text: saves.error
        }

        EmptyState {
            anchors.centerIn: parent
            width: Math.min(implicitWidth, parent.width - 2 * Theme.space24)
            visible: saves.shown.count === 0
            icon: VynIcon.saves
            title: saves.empty ? qsTr("No saved messages") : qsTr("Select a message")
            description: saves.empty ? qsTr("Right-click a chat message and choose Save.") : qsTr("Hold Ctrl to select several messages.")
        }

        ListView {
            id: messages

            anchors.top: problem.bottom
            anchors.bottom: parent.bottom
            width: parent.width
            topMargin: 22
            bottomMargin: 4
            leftMargin: 22
            rightMargin: 22
            spacing: 18
            clip: true
            visible: count > 0
            activeFocusOnTab: true
            currentIndex: -1
            boundsBehavior: Flickable.StopAtBounds
            model: saves.shown
            Accessible.role: Accessible.List
            Accessible.name: qsTr("Selected messages")
            Keys.forwardTo: ScrollKeys {
                page: messages
            }
            T.ScrollBar.vertical: ScrollBar {
                near: messages.activeFocus
            }

            delegate: SavedMessageView {
                width: messages.width - 44
                busy: saves.busy
                theme: look
                onOpened: path => preview.make(page, { files: [path] }).open()
                onFetched: file => saves.retry(save, file)
                onLinkOpened: link => Qt.openUrlExternally(link)
            }
        }
    }

    SplitHandle {
        id: grip

        minimum: 210
        first: 255
        maximum: Math.min(330, page.width - 340)
    }

    Component {
        id: question

        Confirmation {
            title: qsTr("Delete from Saves?")
            text: qsTr("Only the saved copies on this computer will be deleted.")
            action: qsTr("Delete")
            destructive: true
            onAccepted: saves.remove()
            onClosed: {
                // The button that opened the question has nothing to delete any more, so move the focus to
                // the list.
                if (saves.shown.count === 0)
                    list.forceActiveFocus(Qt.OtherFocusReason);
                destroy();
            }
        }
    }

    PopupFactory {
        id: preview

        FilePreview {
            index: 0
        }
    }

    PopupFactory {
        id: forwardSheet

        SavedForward {
            store: page.store
            list: saves
        }
    }
}
