#include "CallVoices.h"

#include "ProgramLocale.h"

const QString& CallVoices::Localized::text() const {
    return QLocale(chosenFormats()).language() == QLocale::Chinese ? zh : en;
}

QString CallVoices::key(const QString& account, const QString& assistant) {
    return "callVoice." + account + '.' + assistant;
}
