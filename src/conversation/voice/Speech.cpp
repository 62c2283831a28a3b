#include "Speech.h"

#include <QCoreApplication>

SpeechRecogniser& SpeechRecogniser::current() {
    static SpeechRecogniser recogniser;
    return recogniser;
}

QString SpeechFailure::description() const {
    const auto tr = [](const char* text) { return QCoreApplication::translate("SpeechFailure", text); };
    switch (reason) {
    case Unavailable:
        return tr("Dictation isn’t available on this computer.");
    case UnknownLanguage:
        return tr("Dictation isn’t available for this language.");
    case NoSpeech:
        return tr("No speech detected.");
    }
    Q_UNREACHABLE();
}

Task<QString> transcribe(SpeechRecogniser recogniser, QString file, QLocale language) {
    if (!recogniser)
        throw SpeechFailure(SpeechFailure::Unavailable);
    QString text = co_await recogniser.transcribe(std::move(file), std::move(language));
    if (text.trimmed().isEmpty())
        throw SpeechFailure(SpeechFailure::NoSpeech);
    co_return text;
}

QString describeSpeechError(const std::exception& error) {
    if (const auto* failure = dynamic_cast<const SpeechFailure*>(&error))
        return failure->description();
    return QCoreApplication::translate("SpeechFailure", "Couldn’t transcribe. Try again.");
}
