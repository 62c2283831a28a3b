import QtQuick
import Vyn

/// A list of short texts that the user can edit, with buttons to add and remove them.
Column {
    id: list

    required property string title
    /// The maximum number of entries.
    required property int maximum
    required property list<string> entries
    property int inputMethodHints: Qt.ImhNone

    signal edited(var entries)

    function replace(index: int, count: int, texts: var) {
        const next = Array.from(entries);
        next.splice(index, count, ...texts);
        edited(next);
    }

    width: parent ? parent.width : implicitWidth
    spacing: Theme.space6

    Item {
        width: parent.width
        height: heading.height

        Label {
            id: heading

            font.weight: Font.Medium
            text: list.title
        }

        RoundButton {
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            size: 24
            glass: false
            enabled: list.entries.length < list.maximum
            text: qsTr("Add")
            icon.name: "plus.circle"
            icon.color: Theme.secondary
            onClicked: {
                list.replace(list.entries.length, 0, [""]);
                fields.itemAt(fields.count - 1).begin();
            }
        }
    }

    Repeater {
        id: fields

        model: list.entries.length

        Item {
            required property int index

            function begin() {
                field.forceActiveFocus(Qt.TabFocusReason);
            }

            width: list.width
            height: field.height

            TextField {
                id: field

                width: parent.width - 30
                inputMethodHints: list.inputMethodHints
                text: list.entries[parent.index] ?? ""
                Accessible.name: list.title
                onTextEdited: list.replace(parent.index, 1, [text])
            }

            RoundButton {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                size: 24
                glass: false
                text: qsTr("Remove")
                icon.name: "minus.circle"
                icon.color: Theme.secondary
                onClicked: list.replace(parent.index, 1, [])
            }
        }
    }
}
