import QtQuick
import QtQuick.Templates as T
import QtQuick.Window
import Vyn

/// What `Tooltip` shows below a control, or above it at the lower end of the window.
T.Popup {
    id: bubble

    property string text
    property bool above: false

    x: parent ? (parent.width - width) / 2 : 0
    implicitWidth: Math.min(contentWidth + leftPadding + rightPadding, 320)
    implicitHeight: contentHeight + topPadding + bottomPadding
    horizontalPadding: 9
    verticalPadding: 6
    margins: 8
    closePolicy: T.Popup.NoAutoClose
    onAboutToShow: {
        const bottom = parent.mapToItem(null, Qt.point(0, parent.height)).y;
        y = above || bottom + height + 14 > parent.Window.height ? -height - 6 : parent.height + 6;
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
