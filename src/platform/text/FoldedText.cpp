#include "FoldedText.h"

#include <algorithm>

namespace {

/// Accents of any script, and the points of Hebrew and Arabic. Other marks are letters of their own: the
/// vowels of Indic scripts, the tones of Thai, the voicing of kana.
bool isAccent(QChar character) {
    const int kind = character.combiningClass();
    return kind >= 200 || (kind >= 10 && kind <= 35);
}

bool hasOtherWidth(QChar character) {
    const auto kind = character.decompositionTag();
    return kind == QChar::Wide || kind == QChar::Narrow;
}

} // namespace

QString foldedForSearch(const QString& text) {
    if (std::ranges::all_of(text, [](QChar character) { return character < u'\u0080'; }))
        return text.toLower();
    QString folded;
    folded.reserve(text.size());
    for (const auto character : text.normalized(QString::NormalizationForm_D)) {
        if (hasOtherWidth(character))
            folded.append(character.decomposition());
        // The small letters of Turkish I and of two S.
        else if (character == u'ı')
            folded.append(u'i');
        else if (character == u'ß' || character == u'ẞ')
            folded.append(u"ss");
        else if (!isAccent(character))
            folded.append(character);
    }
    return folded.toCaseFolded().normalized(QString::NormalizationForm_C);
}
