import QtQuick
import Vyn

/// The buttons for the possible answers to a request for approval: side by side if their titles fit,
/// otherwise with the main one on top. Approving forever is a link below them.
Item {
    id: buttons

    /// See `DecisionModel.approvals`.
    required property var options
    readonly property var once: options.filter(option => option.id !== "approve_always")
    readonly property var always: options.find(option => option.id === "approve_always") ?? null
    readonly property real share: (width - (once.length - 1) * Theme.space8) / Math.max(once.length, 1)
    readonly property bool beside: {
        for (let index = 0; index < row.count; ++index)
            if ((row.itemAt(index)?.implicitWidth ?? 0) > share)
                return false;
        return true;
    }
    readonly property real rowHeight: once.length === 0 ? 0 : beside ? 32 : once.length * 40 - Theme.space8

    signal chosen(string option)

    implicitHeight: rowHeight + (always ? link.implicitHeight + (rowHeight > 0 ? Theme.space10 : 0) : 0)

    Repeater {
        id: row

        model: buttons.once

        Button {
            required property int index
            required property var modelData

            x: buttons.beside ? index * (buttons.share + Theme.space8) : 0
            y: buttons.beside ? 0 : (buttons.once.length - 1 - index) * 40
            width: buttons.beside ? buttons.share : buttons.width
            kind: modelData.id === "approve" ? Button.Accent : Button.Quiet
            text: modelData.title
            // Screen readers skip short texts when they read a card, so the button repeats the price.
            Accessible.description: modelData.price
            Tooltip.text: modelData.label
            onClicked: buttons.chosen(modelData.id)
        }
    }

    LinkButton {
        id: link

        y: buttons.implicitHeight - height
        width: buttons.width
        visible: buttons.always !== null
        text: buttons.always?.title ?? ""
        Accessible.description: buttons.always?.price ?? ""
        Tooltip.text: buttons.always?.label ?? ""
        onClicked: buttons.chosen("approve_always")
    }
}
