import QtQuick
import Vyn

/// A menu with the choices of a model.
Menu {
    id: offer

    /// Each row has a `value`, a `title` and an `iconName`.
    required property RowModelBase choices

    signal chosen(int value)

    Repeater {
        model: offer.choices

        MenuItem {
            required property int value
            required property string title
            required property string iconName

            text: title
            icon.name: iconName
            onTriggered: offer.chosen(value)
        }
    }
}
