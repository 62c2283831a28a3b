import QtQuick
import Vyn

/// A link in a message. Its card is replaced by a better one when the details have been loaded.
RecyclingRepeater {
    id: element

    required property MessageContent content
    /// A `ChatLink`.
    required property var link

    views: content.views
    files: content.files
    given: content.given
    // Share the cards between the rows, because creating them while the list scrolls would be noticeable.
    shared: true
    entries: [model.card]
    expected: model.likelyCard

    LinkCardModel {
        id: model

        conversation: element.content.conversation
        link: element.link
        seen: element.visible
    }
}
