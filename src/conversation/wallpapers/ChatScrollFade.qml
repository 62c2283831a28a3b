import QtQuick
import Vyn

/// Lets messages fade out towards the upper end of their list, under the title that floats there, and covers them
/// below the upper edge of the composer. It lies over the list, in the colour behind it.
Item {
    id: fade

    /// How high the fade at the upper end is.
    required property real above
    /// How much of the lower end is covered.
    property real below: 0
    property color surface: Theme.content
    /// The colour at the lower end, where that is another one.
    property color lowerSurface: surface
    /// How high the fade at the lower end is.
    readonly property int softness: Theme.space12
    readonly property real end: height - below

    /// Not quite solid: without a graphics card, what moves wholly behind something solid stays painted where it was.
    function colorAt(place: real): color {
        const share = height > 0 ? place / height : 0;
        return Qt.rgba(surface.r + share * (lowerSurface.r - surface.r), surface.g + share * (lowerSurface.g - surface.g), surface.b + share * (lowerSurface.b - surface.b), 0.997);
    }

    component Band: Rectangle {
        property color hue
        /// Up to here next to nothing is seen through it.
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
        // No line of text sticks out at the sides of the title.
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
