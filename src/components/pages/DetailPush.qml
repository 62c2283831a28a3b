import QtQuick
import Vyn

/// A panel that can open other pages inside itself. `page` is shown over the panel's own content. The code
/// that has set it has to reset it to null when the page emits `back`.
Item {
    id: push

    property Component page: null
    /// The background of the pages.
    property color surface: Theme.panel
    /// The radius of the pages' corners, for a panel with round corners.
    property alias radius: plate.radius
    default property alias content: base.data

    /// A page is open. Set after the focused item of the panel has been stored.
    property bool pushed: false
    property real progress: pushed ? 1 : 0
    property Item before: null
    property bool ring: false
    readonly property Item reached: Window.activeFocusItem
    /// The panel's item that had the focus last, even if one of its menus has it now.
    property Item last: null

    function open() {
        if (!pushed && last && (last === reached || UserInput.usesKeyboard())) {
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
        // Disable the panel only after the animation, because disabled items turn grey.
        enabled: !push.pushed || push.progress < 1
        visible: push.progress < 1
    }

    Rectangle {
        id: plate

        /// The page is sliding out, and doesn't react to Escape any more.
        readonly property bool leaving: !push.pushed

        x: (push.LayoutMirroring.enabled ? -1 : 1) * (1 - push.progress) * width
        width: push.width
        height: push.height
        visible: push.progress > 0
        enabled: push.pushed || push.progress > 0
        color: push.surface

        // Prevents clicks on the page from reaching the panel below it.
        MouseArea {
            anchors.fill: parent
        }

        Loader {
            id: over

            anchors.fill: parent
        }
    }

    // Prevents clicks during the animation.
    MouseArea {
        anchors.fill: parent
        visible: push.progress > 0 && push.progress < 1
    }
}
