import QtQuick
import Vyn

/// A free place at the top of a window: it moves the window, a double click maximises it.
MouseArea {
    property point start

    onPressed: mouse => start = Qt.point(mouse.x, mouse.y)
    // A press starts one move only, because the window system takes the mouse away from this area.
    onPositionChanged: mouse => {
        if (Math.abs(mouse.x - start.x) + Math.abs(mouse.y - start.y) >= Qt.styleHints.startDragDistance)
            Window.window.startSystemMove();
    }
    onDoubleClicked: {
        if (Window.visibility === Window.Maximized)
            Window.window.showNormal();
        else
            Window.window.showMaximized();
    }
}
