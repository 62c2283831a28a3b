import QtQuick
import Vyn

/// Reactions in a direct chat stand at the corner of what they belong to, and a little on it. It is there without them,
/// too: what plays or is chosen inside goes on when the first one comes.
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

    Slots {
        id: badged

        y: element.reacted ? 24 : 0
        entries: element.inner
        views: element.content.views
        files: element.content.files
        given: element.content.given
    }

    // Most messages never need it. Once it is made, it waits for the next one.
    Loader {
        id: corner

        x: element.content.own ? -12 : badged.width + 12 - width
        active: false
        visible: element.reacted

        sourceComponent: ReactionBadge {
            chips: element.chips
            own: element.content.own
            onClicked: element.content.wanted("Reactions", {})
        }
    }
}
