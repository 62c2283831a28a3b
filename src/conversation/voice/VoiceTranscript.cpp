#include "VoiceTranscript.h"

#include <QCollator>

VoiceTranscript::VoiceTranscript(Message message, SpeechRecogniser recogniser)
    : message(std::move(message))
    , recogniser(std::move(recogniser)) {
    language = spokenLanguage(QLocale());
    if (this->recogniser.languages)
        scope.start(readLanguages());
    retry();
}

void VoiceTranscript::retry() {
    reading.reset();
    working = true;
    text = QString();
    error = QString();
    reading = scope.start(read());
}

void VoiceTranscript::readIn(const QLocale& spoken) {
    language = spoken;
    retry();
}

Task<> VoiceTranscript::read() {
    try {
        const auto file = co_await message.file();
        if (message.isAvailable())
            text = co_await transcribe(recogniser, file, language);
    } catch (const std::exception& failure) {
        error = describeSpeechError(failure);
    }
    working = false;
    if (message.isAvailable())
        co_return;
    text = QString();
    error = QString();
    Q_EMIT closed();
}

Task<> VoiceTranscript::readLanguages() {
    try {
        auto known = co_await recogniser.languages();
        const QCollator collator;
        std::ranges::sort(known, [&](const QLocale& one, const QLocale& other) {
            return collator.compare(nameOf(one), nameOf(other)) < 0;
        });
        languages = QList<QLocale>(known.begin(), known.end());
    } catch (const std::exception&) {
        // Without a list, the person can't select another language.
    }
}

QString VoiceTranscript::nameOf(const QLocale& language) {
    const auto name = QLocale::languageToString(language.language());
    const auto place = QLocale::territoryToString(language.territory());
    return language.territory() == QLocale::AnyTerritory ? name : QStringLiteral("%1 (%2)").arg(name, place);
}

#include "moc_VoiceTranscript.cpp"
