#include "FoldedText.h"

#include <algorithm>
#include <optional>

namespace {

/// Whether a mark is an accent, or a vowel point in Hebrew or Arabic. Other marks change the letter: the
/// vowels of Indic scripts, the tones of Thai, and the voicing of kana.
bool isAccent(QChar character) {
    const int kind = character.combiningClass();
    return kind >= 200 || (kind >= 10 && kind <= 35);
}

bool hasOtherWidth(QChar character) {
    const auto kind = character.decompositionTag();
    return kind == QChar::Wide || kind == QChar::Narrow;
}

/// Returns how people type a character whose key is missing or different on their keyboard.
std::optional<QStringView> otherSpelling(QChar character) {
    switch (character.unicode()) {
    case u'ı':
        return u"i";
    case u'ß':
        return u"ss";
    case u'æ':
        return u"ae";
    case u'œ':
        return u"oe";
    case u'ø':
        return u"o";
    case u'ł':
        return u"l";
    case u'đ':
    case u'ð':
        return u"d";
    case u'þ':
        return u"th";
    case u'’':
    case u'‘':
    case u'ʼ':
        return u"'";
    case u'‐':
    case u'‑':
    case u'–':
    case u'־':
        return u"-";
    // Persian has its own code points for the first two letters. At the end of Arabic words, some letters are
    // often mixed up.
    case u'ک':
        return u"ك";
    case u'ی':
    case u'ى':
        return u"ي";
    case u'ة':
        return u"ه";
    case u'ـ':
        return u"";
    default:
        return std::nullopt;
    }
}

} // namespace

QString foldedForSearch(const QString& text) {
    if (std::ranges::all_of(text, [](QChar character) { return character < u'\u0080'; }))
        return text.toLower();
    QString folded;
    folded.reserve(text.size());
    for (const auto character : text.normalized(QString::NormalizationForm_D).toCaseFolded()) {
        if (hasOtherWidth(character))
            folded.append(character.decomposition());
        else if (const auto spelling = otherSpelling(character))
            folded.append(*spelling);
        else if (character.isDigit())
            folded.append(QChar(u'0' + character.digitValue()));
        // Skip invisible characters, which join or separate letters, or change the direction of the text.
        else if (!isAccent(character) && character.category() != QChar::Other_Format)
            folded.append(character);
    }
    return folded.normalized(QString::NormalizationForm_C);
}
