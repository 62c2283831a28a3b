import QtQuick
import Vyn

/// Asks for confirmation. `accepted()` is emitted if the person agrees.
Sheet {
    id: confirmation

    property string text
    /// The title of the button that confirms.
    required property string action
    property bool destructive: false

    buttonInset: 20

    contentItem: SheetText {
        text: confirmation.text
    }

    buttons: [
        Button {
            focus: confirmation.destructive
            text: qsTr("Cancel")
            onClicked: confirmation.reject()
        },
        Button {
            kind: confirmation.destructive ? Button.Destructive : Button.Accent
            focus: !confirmation.destructive
            text: confirmation.action
            onClicked: confirmation.accept()
        }
    ]
}
