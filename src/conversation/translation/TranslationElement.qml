import QtQuick
import Vyn

/// The translation of a message.
TranslationLine {
    required property MessageContent content
    /// The message that is being translated, or was just now.
    property string begun

    /// What follows moves down for it, and not the message up. Below the last one nothing does.
    function makeRoom() {
        if (progress === TranslationLine.Loading)
            begun = content.messageId;
        if (begun === content.messageId && !Translations.isOfLast(content.room, begun))
            content.unfolding();
    }

    theme: content.theme
    widest: content.widest
    onProgressChanged: makeRoom()
    Component.onCompleted: makeRoom()
    onHidden: Translations.hide(content.room, content.messageId)
    onRetried: Translations.translate(content.room, content.messageId)
}
