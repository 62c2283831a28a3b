import QtQuick
import Vyn

/// A panel that opens further pages inside itself. `page` is the one that lies over the panel's own content, null
/// for none: whoever sets it takes it away again when the page asks to go back.
Item {
    id: push

    property Component page: null
    /// What the pages lie on.
    property color surface: Theme.panel
    /// Of the pages' corners, for a panel that has round ones.
    property alias radius: plate.radius
    default property alias content: base.data

    /// Set once the keyboard's place in the panel is known.
    property bool pushed: false
    property real progress: pushed ? 1 : 0
    property Item before: null
    property bool ring: false
    readonly property Item reached: Window.activeFocusItem
    /// What had the keyboard last in the panel: a menu of its only borrows it.
    property Item last: null

    function open() {
        if (!pushed && last && (last === reached || Hands.useKeys())) {
            before = last;
            ring = last !== reached || (last.visualFocus ?? false);
        }
        over.sourceComponent = null;
        over.sourceComponent = page;
        pushed = true;
        if (before)
            over.forceActiveFocus();
    }

    function close() {
        pushed = false;
        if (before)
            before.forceActiveFocus(ring ? Qt.TabFocusReason : Qt.OtherFocusReason);
        before = null;
    }

    function holds(item: Item): bool {
        while (item && item !== base)
            item = item.parent;
        return item === base;
    }

    clip: true
    onPageChanged: page ? open() : close()
    onReachedChanged: {
        if (!pushed && holds(reached))
            last = reached;
    }
    onProgressChanged: {
        if (progress === 0)
            over.sourceComponent = null;
    }

    Behavior on progress {
        NumberAnimation {
            duration: Theme.pageTime
            easing.type: Easing.InOutQuad
        }
    }

    Item {
        id: base

        x: (push.LayoutMirroring.enabled ? 0.25 : -0.25) * push.progress * width
        width: push.width
        height: push.height
        // What is disabled turns grey, which nobody shall see.
        enabled: !push.pushed || push.progress < 1
        visible: push.progress < 1
    }

    Rectangle {
        id: plate

        /// Its page slides out, and waits for Escape no longer.
        readonly property bool leaving: !push.pushed

        x: (push.LayoutMirroring.enabled ? -1 : 1) * (1 - push.progress) * width
        width: push.width
        height: push.height
        visible: push.progress > 0
        enabled: push.pushed || push.progress > 0
        color: push.surface

        // The panel below takes no clicks through the page.
        MouseArea {
            anchors.fill: parent
        }

        Loader {
            id: over

            anchors.fill: parent
        }
    }

    // Nothing is pressed on its way.
    MouseArea {
        anchors.fill: parent
        visible: push.progress > 0 && push.progress < 1
    }
}
