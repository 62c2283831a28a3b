import QtQuick
import Vyn

/// The reactions to a message. A click adds or removes the user's own. If there are many, they can be
/// scrolled.
Flickable {
    id: bar

    required property var chips
    /// The message is the user's own, so the end of the bar is visible first.
    required property bool own
    required property ChatTheme theme

    readonly property int widest: 245

    signal toggled(string emoji)

    /// Returns the first visible chip.
    function first(): Item {
        return row.childAt(contentX + 1, height / 2);
    }

    width: Math.min(contentWidth, widest)
    height: row.implicitHeight
    contentWidth: row.implicitWidth
    flickableDirection: Flickable.HorizontalFlick
    boundsBehavior: Flickable.StopAtBounds
    interactive: contentWidth > width
    clip: interactive
    onContentWidthChanged: contentX = own ? Math.max(contentWidth - widest, 0) : 0

    HorizontalWheel {
        flickable: bar
        acceptedModifiers: Qt.ShiftModifier
    }

    RecyclingRepeater {
        id: row

        horizontal: true
        spacing: 5
        entries: bar.chips
        views: ({
                chip: chip
            })
    }

    Component {
        id: chip

        ReactionChip {
            // A chip that is partly hidden is paler, to show that the bar can be scrolled.
            opacity: x < bar.contentX || x + width > bar.contentX + bar.width + 1 ? 0.45 : 1
            onClicked: bar.toggled(emoji)

            TextBackground {
                theme: bar.theme
                solid: true
                radius: height / 2
            }
        }
    }
}
