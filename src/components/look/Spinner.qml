import QtQuick
import Vyn

/// Shows that something is loading. It only rotates while it is visible, to save processor time.
Icon {
    id: spinner

    name: "spinner"
    color: Theme.secondary
    rotation: Theme.reducedMotion ? 0 : turning.angle
    opacity: Theme.reducedMotion ? 0.65 + 0.35 * Math.cos(turning.angle * Math.PI / 360) : 1
    Accessible.role: Accessible.Indicator
    Accessible.name: qsTr("Loading")

    SpinnerRotation {
        id: turning

        running: spinner.visible && spinner.Window.visibility !== Window.Hidden && spinner.Window.visibility !== Window.Minimized
    }
}
