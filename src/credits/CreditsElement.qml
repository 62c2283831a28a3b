import QtQuick
import Vyn

/// Leads from a message about credits to them.
Button {
    id: element

    required property MessageContent content

    implicitHeight: 26
    icon.name: "creditcard"
    text: qsTr("Credits and usage")
    onClicked: ProgramWindows.openSettings("credits")

    TextPlate {
        theme: element.content.theme
        radius: height / 2
    }
}
