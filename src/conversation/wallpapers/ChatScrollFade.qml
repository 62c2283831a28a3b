import QtQuick
import Vyn

/// Fades out the messages at the upper end of their list, under the floating title, and hides them behind the
/// composer. It has to cover the list, and paints in the colour of the background.
Item {
    id: fade

    /// The height of the fade at the upper end.
    required property real above
    /// The height of the covered area at the lower end.
    property real below: 0
    property color surface: Theme.content
    /// The colour at the lower end, if it is a different one.
    property color lowerSurface: surface
    /// The height of the fade at the lower end.
    readonly property int softness: Theme.space12
    readonly property real end: height - below

    /// Almost opaque. If an item moves completely behind an opaque one, Qt's software renderer doesn't
    /// repaint its old place.
    function colorAt(place: real): color {
        const share = height > 0 ? place / height : 0;
        return Qt.rgba(surface.r + share * (lowerSurface.r - surface.r), surface.g + share * (lowerSurface.g - surface.g), surface.b + share * (lowerSurface.b - surface.b), 0.997);
    }

    component Band: Rectangle {
        property color hue
        /// Up to this position, the messages are almost invisible.
        property real dense: 0.45

        width: fade.width
        gradient: Gradient {
            GradientStop {
                position: 0
                color: hue
            }
            GradientStop {
                position: dense
                color: Qt.alpha(hue, 0.9)
            }
            GradientStop {
                position: 1
                color: Qt.alpha(hue, 0)
            }
        }
    }

    Band {
        height: fade.above
        // Otherwise, lines of text would be visible at the sides of the title.
        dense: 0.72
        hue: fade.surface
    }

    Band {
        y: fade.end - height
        height: fade.below > 0 ? fade.softness : 0
        rotation: 180
        hue: fade.colorAt(fade.end)
    }

    Rectangle {
        y: fade.end
        width: fade.width
        height: fade.below
        gradient: Gradient {
            GradientStop {
                position: 0
                color: fade.colorAt(fade.end)
            }
            GradientStop {
                position: 1
                color: fade.lowerSurface
            }
        }
    }
}
