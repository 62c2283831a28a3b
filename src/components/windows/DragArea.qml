import QtQuick
import Vyn

/// A free place at the top of a window: it moves the window, a double click maximises it.
MouseArea {
    /// False where the window is as large as what it shows.
    property bool maximises: true
    property point start
    property bool moved: false

    // A short flick can have ended before its events are seen: the window would hang on the pointer.
    function begin() {
        if (pressed)
            Window.window.startSystemMove();
    }

    onPressed: mouse => {
        start = Qt.point(mouse.x, mouse.y);
        moved = false;
    }
    // A press starts one move only: some desktops never tell that the button was let go after it.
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
