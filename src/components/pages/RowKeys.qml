import QtQuick

/// The keys that lead through a list by more than one row. What has the keyboard there hands them on to this.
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
