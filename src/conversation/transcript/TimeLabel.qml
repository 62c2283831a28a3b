import QtQuick
import Vyn

/// The time above a message.
Item {
    id: label

    required property TranscriptRow row

    implicitHeight: text.implicitHeight + 24
    Accessible.role: Accessible.StaticText
    Accessible.name: model.text

    TimeLabelModel {
        id: model

        date: label.row.date
    }

    Label {
        id: text

        anchors.horizontalCenter: parent.horizontalCenter
        y: 12
        style: Label.Caption
        font.weight: Font.Medium
        color: Theme.secondary
        text: model.text
        Accessible.ignored: true
    }

    Tooltip.text: model.details
    Tooltip.above: true
}
