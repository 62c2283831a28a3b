import QtQuick
import Vyn

/// The photos of a message, as a fan or expanded.
PhotoFan {
    required property MessageContent content
    /// Identifies the message for `PhotoFans`.
    required property string group

    theme: content.theme
    conversation: content.conversation
    own: content.own
    widest: content.widest
    returned: content.returnedPhoto
    still: content.selectable
    onToggled: {
        content.unfolding();
        PhotoFans.toggle(conversation, group, first);
    }
    onOpened: media => content.mediaWanted(media)
}
