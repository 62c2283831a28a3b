import QtQuick
import Vyn

/// The time above a message.
Item {
    id: label

    required property TranscriptRow row
    required property ChatTheme theme

    implicitHeight: text.implicitHeight + 24
    Accessible.role: Accessible.StaticText
    Accessible.name: model.text

    TimeLabelModel {
        id: model

        row: label.row
    }

    // This item carries the tooltip, because the text itself ignores the mouse.
    Item {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 12
        width: text.implicitWidth
        height: text.implicitHeight

        Tooltip.text: model.details
        Tooltip.beside: true

        ChatCaption {
            id: text

            theme: label.theme
            font.weight: Font.Medium
            text: model.text
            Accessible.ignored: true
        }
    }
}
