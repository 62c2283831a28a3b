import QtQuick
import Vyn

/// A window that is created when the program opens it by its name, and deleted when it is closed. Its only
/// child is that window.
Instantiator {
    id: place

    required property string name

    function keep() {
        const window = object as AppWindow;
        active = window !== null && (window.visible || window.aside);
    }

    /// The shortcut that opens the window from all other windows.
    property alias keys: shortcut.sequence

    readonly property list<QtObject> parts: [
        Shortcut {
            id: shortcut

            context: Qt.ApplicationShortcut
            onActivated: ProgramWindows.open(place.name)
        },
        Connections {
            target: ProgramWindows

            function onWindowRequested(name: string) {
                if (name !== place.name)
                    return;
                place.active = true;
                (place.object as AppWindow).bringToFront();
            }
        },
        Connections {
            target: place.object

            function onVisibleChanged() {
                place.keep();
            }

            function onAsideChanged() {
                place.keep();
            }
        }
    ]

    active: false
}
