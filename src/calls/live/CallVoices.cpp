#include "CallVoices.h"

#include "Defaults.h"
#include "LocalData.h"
#include "ProgramLocale.h"

namespace {

const LocalData ownVoices([](const QString& account) {
    for (const auto& key : Defaults::standard().keys(CallVoices::key(account, QString())))
        Defaults::standard().remove(key);
});

} // namespace

const QString& CallVoices::Localized::text() const {
    return QLocale(chosenFormats()).language() == QLocale::Chinese ? zh : en;
}

QString CallVoices::key(const QString& account, const QString& assistant) {
    return "callVoice." + account + '.' + assistant;
}
