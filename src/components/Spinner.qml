import QtQuick
import Vyn

/// A turning arc for work of unknown length. It stands still, at no cost, while nobody can see it.
Icon {
    id: spinner

    readonly property bool seen: visible && Window.visibility !== Window.Hidden && Window.visibility !== Window.Minimized

    name: "spinner"
    color: Theme.secondary
    Accessible.role: Accessible.Indicator
    Accessible.name: qsTr("Loading")

    RotationAnimator on rotation {
        from: 0
        to: 360
        duration: 900
        loops: Animation.Infinite
        running: spinner.seen && !Theme.reducedMotion
    }

    OpacityAnimator on opacity {
        from: 1
        to: 0.3
        duration: 1800
        easing.type: Easing.CosineCurve
        loops: Animation.Infinite
        running: spinner.seen && Theme.reducedMotion
    }
}
