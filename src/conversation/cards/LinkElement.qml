import QtQuick
import Vyn

/// A link in a message. Its card becomes another one as soon as more is known.
Slots {
    id: element

    required property MessageContent content
    /// A `ChatLink`.
    required property var link

    views: content.views
    files: content.files
    given: content.given
    // A new card for each kind of link in each row would be felt while the list scrolls.
    shared: true
    entries: [model.card]
    expected: model.likelyCard

    LinkCardModel {
        id: model

        room: element.content.room
        link: element.link
        seen: element.visible
    }
}
