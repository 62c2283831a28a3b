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
    readonly property color half: Qt.rgba(surface.r, surface.g, surface.b, 0.9)
    readonly property color clear: Qt.rgba(surface.r, surface.g, surface.b, 0)

    component Band: Rectangle {
        width: fade.width
        gradient: Gradient {
            GradientStop {
                position: 0
                color: fade.surface
            }
            GradientStop {
                position: 0.45
                color: fade.half
            }
            GradientStop {
                position: 1
                color: fade.clear
            }
        }
    }

    Band {
        height: fade.above
    }

    Band {
        id: lower

        y: fade.height - fade.below - height
        height: fade.below > 0 ? Theme.space12 : 0
        rotation: 180
    }

    Rectangle {
        y: lower.y + lower.height
        width: fade.width
        height: fade.height - y
        color: fade.surface
    }
}
