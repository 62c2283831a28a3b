import QtQuick
import Vyn

/// Shows a message that the person has to confirm.
Sheet {
    id: alert

    property string text

    // Above other sheets, because the message may be about an action on one of them.
    z: 1
    buttonInset: 20

    contentItem: SheetText {
        text: alert.text
    }

    buttons: Button {
        kind: Button.Accent
        focus: true
        text: qsTr("OK")
        onClicked: alert.accept()
    }
}
