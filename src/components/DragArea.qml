import QtQuick
import QtQuick.Window
import Vyn

/// A free place at the top of a window: it moves the window, a double click maximises it.
MouseArea {
    id: area

    readonly property Window window: Window.window
    property point start

    onPressed: mouse => start = Qt.point(mouse.x, mouse.y)
    // A press starts one move only, because the window system takes the mouse away from this area.
    onPositionChanged: mouse => {
        if (Math.abs(mouse.x - start.x) + Math.abs(mouse.y - start.y) >= Qt.styleHints.startDragDistance)
            window.startSystemMove();
    }
    onDoubleClicked: window.visibility = window.visibility === Window.Maximized ? Window.Windowed : Window.Maximized
}
