import QtQuick

/// Decides when a page loads its settings: when it opens, and whenever its window becomes active again,
/// because another device may have changed them.
Item {
    id: refresh

    property bool begun: false
    readonly property bool active: begun && Window.active

    /// Emitted to load the settings.
    signal due

    onActiveChanged: {
        opening.stop();
        if (active)
            due();
    }
    Component.onCompleted: begun = true

    // A new window becomes active a moment after its content has been created, so don't load twice.
    Timer {
        id: opening

        interval: 1000
        running: true
        onTriggered: refresh.due()
    }
}
