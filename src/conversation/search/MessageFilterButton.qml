import QtQuick
import Vyn

/// The button to filter a search by sender and date.
RoundButton {
    id: button

    required property QueryEditor search
    required property ChatStore store
    /// The chat that is searched, or null for all chats.
    property Conversation conversation: null

    size: 28
    glass: false
    text: qsTr("Filter messages")
    icon.name: search.filtered ? "line.3.horizontal.decrease.circle.fill" : "line.3.horizontal.decrease.circle"
    icon.width: 20
    icon.color: search.filtered ? Theme.accent : Theme.secondary
    isOpen: filters.active
    onClicked: {
        filters.active = true;
        filters.item.openAt(button);
    }

    component Day: Item {
        id: day

        property alias title: choice.text
        property alias on: choice.checked
        property alias value: field.value

        signal chosen(date value)
        signal cleared

        width: parent.width
        height: 28

        CheckBox {
            id: choice

            anchors.verticalCenter: parent.verticalCenter
            onToggled: checked ? day.cleared() : day.chosen(day.value)
        }

        DateField {
            id: field

            anchors.right: parent.right
            compact: true
            enabled: day.on
            showsDate: true
            showsTime: false
            text: day.title
            onEdited: value => day.chosen(value)
        }
    }

    Loader {
        id: filters

        active: false

        sourceComponent: Popover {
            id: popover

            padding: 16
            onClosed: filters.active = false

            MessageFilterModel {
                id: model

                search: button.search
                store: button.store
                conversation: button.conversation
            }

            Column {
                width: 242
                spacing: Theme.space14
                Keys.onReturnPressed: popover.close()
                Keys.onEnterPressed: popover.close()

                Item {
                    width: parent.width
                    height: 28

                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        text: qsTr("Sender")
                        Accessible.ignored: true
                    }

                    PopupButton {
                        anchors.right: parent.right
                        width: 150
                        focus: true
                        text: qsTr("Sender")
                        titles: model.senders
                        currentIndex: model.sender
                        onActivated: index => model.chooseSender(index)
                    }
                }

                Day {
                    title: qsTr("From")
                    on: model.begins
                    value: model.first
                    onChosen: value => model.setFirst(value)
                    onCleared: model.clearFirst()
                }

                Day {
                    title: qsTr("Through")
                    on: model.ends
                    value: model.last
                    onChosen: value => model.setLast(value)
                    onCleared: model.clearLast()
                }

                Item {
                    width: parent.width
                    height: done.height

                    Button {
                        enabled: button.search.filtered
                        text: qsTr("Clear")
                        onClicked: model.clear()
                    }

                    Button {
                        id: done

                        anchors.right: parent.right
                        text: qsTr("Done")
                        onClicked: popover.close()
                    }
                }
            }
        }
    }
}
