import QtQuick
import Vyn

/// A button below a message about credits, which opens their settings.
Button {
    id: element

    required property MessageContent content

    implicitHeight: 26
    icon.name: "creditcard"
    text: qsTr("Credits and usage")
    onClicked: ProgramWindows.openSettings("credits")

    TextBackground {
        theme: element.content.theme
        radius: height / 2
    }
}
