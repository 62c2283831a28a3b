#include "TypedNumber.h"

QString typedNumber(const QString& text) {
    QString number;
    for (const auto character : text) {
        if (character.isDigit())
            number += QChar(u'0' + character.digitValue());
        else if (character.decompositionTag() == QChar::Wide)
            number += character.decomposition();
        else if (character.category() != QChar::Other_Format)
            number += character;
    }
    return number;
}
