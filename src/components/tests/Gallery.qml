import QtQuick
import Vyn

Rectangle {
    required property bool dark

    width: 1040
    height: 720
    color: Theme.panel
    Component.onCompleted: Theme.mode = dark ? Theme.Dark : Theme.Light

    Row {
        x: 40; y: 62; spacing: 10
        Button { text: "Save"; kind: Button.Main }
        Button { text: "Allow"; kind: Button.Accent }
        Button { text: "Cancel" }
        Button { text: "New chat"; icon.name: "message" }
    }
    Row {
        x: 40; y: 106; spacing: 10
        Button { text: "Hover" }
        Button { text: "Pressed"; down: true }
        Button { text: "Disabled"; enabled: false }
        Button { text: "Key focus"; focusReason: Qt.TabFocusReason; focus: true }
        Button { text: "Busy"; busy: true }
    }
    Surface { x: 470; y: 50; width: 235; height: 278; material: Surface.Menu }
    Surface { x: 40; y: 156; width: 36; height: 36; material: Surface.Glass; Icon { anchors.centerIn: parent; name: "plus" } }
    Column {
        x: 500; y: 70
        Label { text: "Display"; style: Label.Display }
        Label { text: "Body one"; Rectangle { anchors.fill: parent; color: "#40ff0000" } }
        Label { text: "Body one\nBody two"; Rectangle { anchors.fill: parent; color: "#40ff0000" } }
    }
}
