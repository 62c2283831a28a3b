import QtQuick
import Vyn

/// Lets what scrolls fade out under something that floats over its upper edge; turned around, over its lower one.
Rectangle {
    implicitHeight: 60
    gradient: Gradient {
        GradientStop {
            position: 0
            color: Theme.content
        }
        GradientStop {
            position: 0.45
            color: Theme.contentFade
        }
        GradientStop {
            position: 1
            color: Theme.contentClear
        }
    }
}
