import QtQuick
import Vyn

/// The menu of a message.
EntriesMenu {
    id: actions

    required property MessageMenus pages

    source: pages.menu
    reactions: Component {
        QuickReactions {
            required property int index

            emoji: actions.entries[index].emoji
            onChosen: emoji => emoji === "" ? actions.pages.open("EmojiPage", {}) : Reactions.toggle(actions.pages.conversation, actions.pages.messageId, emoji)
        }
    }
}
