import QtQuick
import QtQuick.Templates as T
import Vyn

/// The popup of `Tooltip`. It opens below the control, or above it near the bottom of the window. If `beside`
/// is set, it opens next to the control.
T.Popup {
    id: bubble

    property string text
    property bool beside: false
    property bool before: false
    /// Tooltips leave this space free at the bottom of a window, because messages are written there.
    readonly property int lowerEnd: 72

    x: !parent ? 0 : !beside ? (parent.width - width) / 2 : before ? -width - 8 : parent.width + 8
    implicitWidth: Math.min(contentWidth + leftPadding + rightPadding, 320)
    implicitHeight: contentHeight + topPadding + bottomPadding
    horizontalPadding: 9
    verticalPadding: 6
    margins: 8
    // Qt regards the whole window as available, including the transparent margin around the content.
    rightMargin: 8 + 2 * ((parent?.Window.window as AppWindow)?.margin ?? 0)
    bottomMargin: rightMargin
    closePolicy: T.Popup.NoAutoClose
    onAboutToShow: {
        const page = T.Overlay.overlay;
        const end = parent.mapToItem(page, Qt.point(parent.width, parent.height));
        before = end.x + width + 16 > page.width;
        if (beside)
            y = (parent.height - height) / 2;
        else
            y = end.y + height + lowerEnd > page.height ? -height - 6 : parent.height + 6;
    }

    contentItem: Label {
        style: Label.Footnote
        wrapMode: Text.Wrap
        color: Theme.tooltipText
        text: bubble.text
    }

    background: Rectangle {
        radius: Theme.tooltipRadius
        color: Theme.tooltip
    }

    enter: Fade {
        to: 1
    }

    exit: Fade {
        to: 0
    }
}
