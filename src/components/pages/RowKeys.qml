import QtQuick

/// Handles keys that move by more than one row. The focused item has to forward its keys to this one.
Item {
    required property ListView view

    signal stepped(int offset, int modifiers)

    Keys.onPressed: event => {
        const page = Math.max(1, Math.floor(view.count * view.height / Math.max(view.contentHeight, 1)));
        const steps = {
            [Qt.Key_PageUp]: -page,
            [Qt.Key_PageDown]: page,
            [Qt.Key_Home]: -view.count,
            [Qt.Key_End]: view.count
        };
        event.accepted = event.key in steps;
        if (event.accepted)
            stepped(steps[event.key], event.modifiers);
    }
}
