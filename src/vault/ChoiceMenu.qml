import QtQuick
import Vyn

/// Offers what a model has to choose from.
Menu {
    id: offer

    /// With `value`, `title` and `iconName`.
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
