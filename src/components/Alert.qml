import QtQuick
import Vyn

/// Something that the person has to know.
Sheet {
    id: alert

    property string text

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
