import QtQuick
import Vyn

/// The reactions to a message in a group.
ReactionBar {
    required property MessageContent content

    theme: content.theme
    own: content.own
    onToggled: emoji => Reactions.toggle(content.conversation, content.messageId, emoji)
}
