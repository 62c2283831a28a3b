import QtQuick
import Vyn

/// The photos of a message, folded or unfolded.
PhotoFan {
    required property MessageContent content

    theme: content.theme
    room: content.room
    own: content.own
    widest: content.widest
    returned: content.returnedPhoto
    still: content.selectable
    onToggled: content.photosToggled(first)
    onOpened: media => content.mediaOpened(media)
}
