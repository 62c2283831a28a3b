import QtQuick
import Vyn

/// An invitation to a group.
InvitationCard {
    required property MessageContent content

    width: Math.min(implicitWidth, content.widest)
    room: content.room
}
