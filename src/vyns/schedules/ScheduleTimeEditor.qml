import QtQuick
import Vyn

/// A sheet for changing the time of a task, in the task's own time zone.
Sheet {
    id: editor

    required property scheduleTime clock
    property date time: clock.time

    signal saved(date time)

    implicitWidth: 256
    padding: 16
    topPadding: 16

    contentItem: Column {
        spacing: 14

        Item {
            width: parent.width
            height: 30

            Label {
                anchors.left: parent.left
                anchors.right: field.left
                anchors.rightMargin: 16
                anchors.verticalCenter: parent.verticalCenter
                style: Label.Headline
                elide: Text.ElideRight
                text: editor.clock.frequency
                Accessible.role: Accessible.Heading
            }

            DateField {
                id: field

                anchors.right: parent.right
                height: 30
                focus: true
                compact: true
                showsDate: false
                showsTime: true
                utc: true
                text: qsTr("Time")
                value: editor.time
                onEdited: value => editor.time = value
            }
        }

        Label {
            width: parent.width
            color: Theme.secondary
            wrapMode: Text.Wrap
            text: editor.clock.place
        }
    }

    buttons: [
        Button {
            text: qsTr("Cancel")
            onClicked: editor.close()
        },
        Button {
            kind: Button.Main
            enabled: field.composing || editor.clock.differs(editor.time)
            text: qsTr("Save")
            onClicked: {
                editor.close();
                editor.saved(editor.time);
            }
        }
    ]
}
