import QtQuick
import Vyn

/// A message with an invitation to a group.
InvitationCard {
    required property MessageContent content

    width: Math.min(implicitWidth, content.widest)
    conversation: content.conversation
}
