import QtQuick
import Vyn

/// Code in a message, with a button that copies it. Long lines scroll.
Rectangle {
    id: box

    required property string language
    required property string code
    /// The code for the view.
    required property var text
    property color ink: Theme.ink
    property bool selectable: true

    height: page.y + page.height + Theme.space10
    radius: Theme.codeRadius
    color: Theme.codeFill

    Label {
        x: Theme.space10
        anchors.verticalCenter: copy.verticalCenter
        width: copy.x - x - Theme.space8
        style: Label.Caption
        color: Theme.secondary
        elide: Text.ElideRight
        text: box.language || qsTr("Code")
    }

    RoundButton {
        id: copy

        x: box.width - width - Theme.space6
        y: Theme.space6
        size: 24
        glass: false
        icon.name: "doc.on.doc"
        icon.width: 16
        icon.color: Theme.secondary
        text: qsTr("Copy code")
        Tooltip.text: text
        onClicked: Clipboard.copy(box.code)
    }

    HorizontalScrollArea {
        id: page

        x: Theme.space10
        y: Theme.space10 + 16 + Theme.space8
        width: box.width - 2 * Theme.space10
        contentWidth: lines.width
        contentHeight: lines.height + 3

        MessageText {
            id: lines

            text: box.text
            widest: 100000
            ink: box.ink
            family: Theme.codeFamily
            size: 12
            selectable: box.selectable
        }
    }
}
