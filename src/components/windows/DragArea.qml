import QtQuick
import Vyn

/// Free space at the top of a window. Dragging it moves the window, and a double click maximises it.
MouseArea {
    /// Set this to false if the window always has the size of its content.
    property bool maximises: true
    property point start
    property bool moved: false

    // After a short movement, the button may already be released when the events arrive. The window would
    // then stick to the pointer.
    function begin() {
        if (pressed)
            Window.window.startSystemMove();
    }

    onPressed: mouse => {
        start = Qt.point(mouse.x, mouse.y);
        moved = false;
    }
    // Start only one move for each press, because KDE doesn't report that the button was released after it.
    onPositionChanged: mouse => {
        if (moved || Math.abs(mouse.x - start.x) + Math.abs(mouse.y - start.y) < Qt.styleHints.startDragDistance)
            return;
        moved = true;
        Qt.callLater(begin);
    }
    onDoubleClicked: {
        if (!maximises)
            return;
        if (Window.visibility === Window.Maximized)
            Window.window.showNormal();
        else
            Window.window.showMaximized();
    }
}
