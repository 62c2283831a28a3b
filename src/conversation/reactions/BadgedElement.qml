import QtQuick
import Vyn

/// Reactions in a direct chat stand at the corner of what they belong to, and a little on it.
Item {
    id: element

    required property MessageContent content
    required property var inner
    required property var chips
    readonly property alias badge: badge

    width: badged.width
    height: badged.y + badged.height

    Slots {
        id: badged

        y: 24
        entries: element.inner
        views: element.content.views
        files: element.content.files
        given: element.content.given
    }

    ReactionBadge {
        id: badge

        x: element.content.own ? -12 : badged.width + 12 - width
        chips: element.chips
        own: element.content.own
        onToggled: emoji => Reactions.toggle(element.content.room, element.content.messageId, emoji)
    }
}
