import QtQuick
import Vyn

/// Something that the person has to know.
Sheet {
    id: alert

    property string text

    // It may tell of what was done on a sheet.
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
