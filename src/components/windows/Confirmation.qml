import QtQuick
import Vyn

/// Asks before something is done. `accepted()` tells that the person agreed.
Sheet {
    id: confirmation

    property string text
    /// The title of the button that agrees.
    required property string action
    property bool destructive: false
    /// One more choice, where it has a title.
    property alias option: box.text
    property alias optionChecked: box.checked

    buttonInset: 20

    contentItem: Item {
        implicitHeight: explanation.implicitHeight + (box.visible ? box.height + 20 : 0)

        SheetText {
            id: explanation

            anchors.top: parent.top
            anchors.bottom: box.visible ? box.top : parent.bottom
            anchors.bottomMargin: box.visible ? 20 : 0
            width: parent.width
            text: confirmation.text
        }

        CheckBox {
            id: box

            anchors.bottom: parent.bottom
            width: parent.width
            visible: text !== ""
            onToggled: checked = !checked
        }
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
