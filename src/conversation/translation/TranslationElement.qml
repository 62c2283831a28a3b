import QtQuick
import Vyn

/// The translation of a message.
TranslationLine {
    required property MessageContent content

    theme: content.theme
    widest: content.widest
    onHidden: Translations.hide(content.room, content.messageId)
    onRetried: Translations.translate(content.room, content.messageId)
}
