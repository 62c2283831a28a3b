import QtQuick
import Vyn

/// Lets what scrolls fade out under a header that floats over it.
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
