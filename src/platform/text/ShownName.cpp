#include "ShownName.h"

namespace {

/// Those that begin or end another direction for the text after them.
constexpr bool turnsText(char16_t letter) {
    return (letter >= 0x202A && letter <= 0x202E) || (letter >= 0x2066 && letter <= 0x2069);
}

/// Those that only say on which side the signs beside them stand. Within a Hebrew or Arabic name they belong
/// to it; at its ends they would move what stands next to it.
constexpr bool leansText(char16_t letter) {
    return letter == 0x200E || letter == 0x200F || letter == 0x061C;
}

/// Invisible: only good for making two names look alike, or for having none. The joiners of emoji and of
/// Persian words are not among these.
constexpr bool hides(char16_t letter) {
    return letter == 0x00AD || letter == 0x034F || letter == 0x200B || letter == 0x2060 || letter == 0xFEFF ||
           (letter >= 0x206A && letter <= 0x206F) || (letter >= 0xFFF9 && letter <= 0xFFFB) ||
           // Places for Korean letters that aren't there.
           letter == 0x115F || letter == 0x1160 || letter == 0x3164 || letter == 0xFFA0;
}

/// As blank as a space, also that of Braille.
bool isBlank(QChar letter) {
    return letter.isSpace() || letter.unicode() == 0x2800;
}

bool endsOutside(QChar letter) {
    return isBlank(letter) || leansText(letter.unicode());
}

} // namespace

QString shownName(const QString& name) {
    QString shown;
    shown.reserve(name.size());
    for (const QChar letter : name) {
        if (isBlank(letter)) {
            // Many blanks would push the end of a file's name out of sight.
            if (!shown.endsWith(u' '))
                shown += u' ';
        } else if (letter.category() != QChar::Other_Control && !turnsText(letter.unicode()) &&
                   !hides(letter.unicode())) {
            shown += letter;
        }
    }
    while (!shown.isEmpty() && endsOutside(shown.back()))
        shown.chop(1);
    qsizetype start = 0;
    while (start < shown.size() && endsOutside(shown[start]))
        ++start;
    return shown.mid(start);
}

QString inSentence(const QString& text) {
    // Desktops judge a notification by its first letter, so that comes from the left.
    return text.isRightToLeft() ? QStringLiteral("\u200E\u2067") + text + QChar(0x2069) : text;
}

QString nameAndText(const QString& name, const QString& sign, const QString& text) {
    // A line that is Hebrew or Arabic all through begins at its right.
    return (text.isRightToLeft() ? name : inSentence(name)) + sign + inSentence(text);
}
