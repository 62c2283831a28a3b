import QtQuick
import Vyn

/// A form to select the chats to which something is forwarded. It fills its sheet, and its children are shown
/// above the search field. It doesn't send anything.
FocusScope {
    id: form

    required property ChatStore store
    /// Several chats can be selected.
    property alias multiple: model.multiple
    property alias combined: model.combined
    property alias showsRecent: model.showsRecent
    /// The chats that have already received everything.
    property alias sent: model.sent
    /// The ids of the selected chats.
    property alias selected: model.selected
    property alias actionTitle: action.text
    property string error
    readonly property Item mainButton: action
    default property alias header: above.data

    signal accepted
    signal cancelled

    ForwardFormModel {
        id: model

        store: form.store
    }

    Column {
        id: above

        x: Theme.space20
        y: Theme.space20
        width: parent.width - 2 * x
        spacing: Theme.space12
    }

    PeoplePicker {
        id: picker

        anchors.top: above.bottom
        anchors.topMargin: above.height > 0 ? Theme.space12 : 0
        anchors.bottom: line.top
        x: Theme.space20
        width: parent.width - 2 * x
        focus: true
        mark: model.multiple ? PeopleList.Box : PeopleList.Plate
        people: model.choices
        search: model.search
        scope: qsTr("Search chats")
        onSearched: text => model.search = text
        onToggled: key => model.toggle(key)
        onEntered: model.chooseFirst()

        footer: Component {
            Item {
                width: ListView.view?.width ?? 0
                height: model.hasOlder ? 44 : 0

                Button {
                    anchors.centerIn: parent
                    visible: model.hasOlder
                    busy: model.loadingOlder
                    text: qsTr("Load older chats")
                    onClicked: model.loadOlder()
                }
            }
        }

        delegate: Component {
            PersonRow {
                id: row

                required property chat chat
                required property profileSubject subject
                required property bool sent
                required property bool recent

                /// Emitted to open the menu below this item.
                signal menuWanted(Item place)

                function openMenu(): Menu {
                    return recent ? recentMenu.make(row, { recent: key }) : null;
                }

                note: sent ? qsTr("Sent") : ""
                onMenuWanted: place => openMenu()?.openUnder(place)

                avatar: ConversationAvatar {
                    size: row.pictureSize
                    store: form.store
                    chat: row.chat
                    surface: Theme.popover

                    // Tab only stops at the button of the current row.
                    ProfileButton {
                        anchors.fill: parent
                        focusPolicy: row.present ? Qt.TabFocus : Qt.NoFocus
                        store: form.store
                        subject: row.subject
                        offersMessage: false
                    }
                }

                MouseArea {
                    anchors.fill: parent
                    acceptedButtons: Qt.RightButton
                    onClicked: row.openMenu()?.popup()
                }
            }
        }
    }

    PopupFactory {
        id: recentMenu

        Menu {
            id: menu

            required property string recent

            MenuItem {
                text: qsTr("Remove from Recent Forwards")
                onTriggered: model.forget(menu.recent)
            }
        }
    }

    Separator {
        id: line

        anchors.bottom: problem.top
        width: parent.width
    }

    Item {
        id: problem

        anchors.bottom: buttons.top
        x: Theme.space20
        width: parent.width - 2 * x
        height: reason.visible ? reason.height + Theme.space12 : 0

        FailureText {
            id: reason

            y: Theme.space12
            width: parent.width
            style: Label.Callout
            text: form.error
        }
    }

    Item {
        id: buttons

        anchors.bottom: parent.bottom
        anchors.bottomMargin: Theme.space20
        x: Theme.space20
        width: parent.width - 2 * x
        height: action.height + Theme.space12

        Label {
            anchors.verticalCenter: action.verticalCenter
            visible: model.multiple && model.selected.length > 0
            style: Label.Callout
            color: Theme.secondary
            text: qsTr("%1 selected").arg(model.selected.length)
        }

        Button {
            anchors.right: action.left
            anchors.rightMargin: Theme.space8
            anchors.bottom: parent.bottom
            text: qsTr("Cancel")
            onClicked: form.cancelled()
        }

        Button {
            id: action

            anchors.right: parent.right
            anchors.bottom: parent.bottom
            kind: Button.Accent
            enabled: model.canForward
            text: qsTr("Forward")
            onClicked: form.accepted()
        }
    }
}
