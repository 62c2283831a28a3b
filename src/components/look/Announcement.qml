import QtQuick

/// Screen readers say its text as soon as there is a new one, wherever the keyboard is.
Repeater {
    id: voice

    property string text

    model: text === "" ? [] : [text]

    // They speak of what appears, and not of what changes.
    Item {
        required property string modelData

        width: 1
        height: 1
        visible: false
        Accessible.role: Accessible.Notification
        Accessible.name: modelData
        Component.onCompleted: visible = true
    }
}
