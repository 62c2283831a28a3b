import QtQuick
import Vyn

/// The translation of a message.
TranslationLine {
    required property MessageContent content
    /// The id of the message that is being translated, or was translated last.
    property string begun

    /// Makes the messages below move down, instead of moving this one up. The newest message has none below
    /// it.
    function makeRoom() {
        if (progress === TranslationLine.Loading)
            begun = content.messageId;
        if (begun === content.messageId && !Translations.isOfLast(content.conversation, begun))
            content.unfolding();
    }

    theme: content.theme
    widest: content.widest
    onProgressChanged: makeRoom()
    Component.onCompleted: makeRoom()
    onHidden: Translations.hide(content.conversation, content.messageId)
    onRetried: Translations.translate(content.conversation, content.messageId)
}
