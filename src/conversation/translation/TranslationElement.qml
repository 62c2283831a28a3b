import QtQuick
import Vyn

/// The translation of a message.
TranslationLine {
    required property MessageContent content

    theme: content.theme
    widest: content.widest
    onHidden: content.translationHidden()
    onRetried: content.translationWanted()
}
