#include "ShownName.h"

namespace {

/// Characters that start or end another direction for the text after them.
constexpr bool turnsText(char16_t letter) {
    return (letter >= 0x202A && letter <= 0x202E) || (letter >= 0x2066 && letter <= 0x2069);
}

/// Invisible marks that only influence the direction of neighbouring characters. Hebrew and Arabic names may
/// contain them, but at the ends of a name they would move the text beside it.
constexpr bool leansText(char16_t letter) {
    return letter == 0x200E || letter == 0x200F || letter == 0x061C;
}

/// Invisible characters that are only good for imitating another name, or for an empty one. The joiners are
/// allowed, because emoji and Persian words need them.
constexpr bool hides(char16_t letter) {
    return letter == 0x00AD || letter == 0x034F || letter == 0x200B || letter == 0x2060 || letter == 0xFEFF ||
           (letter >= 0x206A && letter <= 0x206F) || (letter >= 0xFFF9 && letter <= 0xFFFB) ||
           // Fillers for missing Korean letters.
           letter == 0x115F || letter == 0x1160 || letter == 0x3164 || letter == 0xFFA0;
}

/// Whether a character is as blank as a space, such as the empty Braille pattern.
bool isBlank(QChar letter) {
    return letter.isSpace() || letter.unicode() == 0x2800;
}

bool isTrimmedAtEnds(QChar letter) {
    return isBlank(letter) || leansText(letter.unicode());
}

} // namespace

QString visibleText(const QString& text) {
    QString shown;
    shown.reserve(text.size());
    for (const QChar letter : text) {
        if (isBlank(letter)) {
            // A long row of spaces would push the end of a file name out of sight.
            if (!shown.endsWith(u' '))
                shown += u' ';
        } else if (letter.category() != QChar::Other_Control && !turnsText(letter.unicode()) &&
                   !hides(letter.unicode())) {
            shown += letter;
        }
    }
    while (!shown.isEmpty() && isTrimmedAtEnds(shown.back()))
        shown.chop(1);
    qsizetype start = 0;
    while (start < shown.size() && isTrimmedAtEnds(shown[start]))
        ++start;
    return shown.mid(start);
}

QString shownName(const QString& name) {
    // File systems allow names of this length. Qt needs seconds to lay out ten thousand emoji.
    constexpr qsizetype maxLength = 255;
    const auto shown = visibleText(name);
    if (shown.size() <= maxLength)
        return shown;
    return shown.first(maxLength - shown[maxLength - 1].isHighSurrogate()) + u'…';
}

QString inSentence(const QString& text) {
    // Desktops choose the direction of a notification by its first character, so begin with a left-to-right
    // mark.
    return text.isRightToLeft() ? QStringLiteral("\u200E\u2067") + text + QChar(0x2069) : text;
}

QString nameAndText(const QString& name, const QString& sign, const QString& text) {
    // If both the name and the text are right-to-left, the whole line begins at the right.
    return (text.isRightToLeft() ? name : inSentence(name)) + sign + inSentence(text);
}
