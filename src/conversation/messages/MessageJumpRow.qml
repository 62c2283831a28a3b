import QtQuick
import Vyn

/// A short form of a message. Clicking it jumps to the message.
Clickable {
    id: row

    required property string messageId
    required property string name
    required property string time
    required property string preview
    property bool reached: visualFocus

    width: parent ? parent.width : implicitWidth
    implicitWidth: 200
    implicitHeight: words.y + words.height + Theme.space10
    opacity: down ? Theme.pressedOpacity : 1
    text: qsTr("%1: %2").arg(name).arg(SpokenText.of(preview))
    Accessible.description: time

    contentItem: Item {
        Label {
            y: Theme.space10
            width: Math.min(implicitWidth, parent.width - (date.visible ? date.width + Theme.space8 : 0))
            font.weight: Font.Medium
            elide: Text.ElideRight
            text: row.name
            Accessible.ignored: true
        }

        Label {
            id: date

            anchors.right: parent.right
            y: Theme.space12
            visible: text !== ""
            style: Label.Caption
            color: Theme.secondary
            text: row.time
            Accessible.ignored: true
        }

        HighlightedLabel {
            id: words

            y: Theme.space10 + 24
            width: parent.width
            color: Theme.secondary
            maximumLineCount: 2
            text: row.preview
            Accessible.ignored: true
        }
    }

    FocusRing {
        anchors.margins: 1
        anchors.leftMargin: -Theme.space8
        anchors.rightMargin: -Theme.space8
        around: Theme.listRowRadius - 3
        visible: row.reached
    }
}
