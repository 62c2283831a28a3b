import QtQuick
import Vyn

/// A part of a message in a direct chat, with the reactions at its corner. It is also used without reactions,
/// so that the first one doesn't interrupt a playback or clear a selection inside.
Item {
    id: element

    required property MessageContent content
    required property var inner
    required property var chips
    readonly property bool reacted: chips.length > 0
    readonly property Item badge: reacted ? corner.item : null

    width: badged.width
    height: badged.y + badged.height
    onReactedChanged: corner.active = corner.active || reacted

    RecyclingRepeater {
        id: badged

        y: element.reacted ? 24 : 0
        entries: element.inner
        views: element.content.views
        files: element.content.files
        given: element.content.given
    }

    // Only created for the first reaction, because most messages have none. Afterwards, it is reused.
    Loader {
        id: corner

        // Extends inwards from a short message. Otherwise, the edge of the chat would cut it off.
        x: element.content.own ? Math.min(-12, badged.width - width) : Math.max(0, badged.width + 12 - width)
        active: false
        visible: element.reacted

        sourceComponent: ReactionBadge {
            chips: element.chips
            own: element.content.own
            onClicked: element.content.wanted("ReactionsPage", {})
        }
    }
}
