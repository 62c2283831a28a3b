#include "Speech.h"

#include "Clock.h"
#include "RunningProgram.h"

#include <QCoreApplication>
#include <algorithm>

SpeechRecogniser& SpeechRecogniser::current() {
    static SpeechRecogniser recogniser = [] {
        const auto program = qEnvironmentVariable("VYN_SPEECH");
        return program.isEmpty() ? SpeechRecogniser() : ofProgram(program);
    }();
    return recogniser;
}

QLocale spokenLanguage(const QLocale& language) {
    return language.language() == QLocale::C ? QLocale(QLocale::English) : language;
}

SpeechRecogniser SpeechRecogniser::ofProgram(const QString& program) {
    SpeechRecogniser recogniser;
    recogniser.transcribe = [program](QString file, QLocale language) -> Task<QString> {
        // Enough for an hour of speech on a slow computer.
        const auto text =
            co_await runProgram({.program = program,
                                 .arguments = {file, spokenLanguage(language).name().replace('_', '-')},
                                 .timeout = 30min});
        // Remove the line end after the last line.
        co_return QString::fromUtf8(text.trimmed());
    };
    // The program doesn't report its languages, so offer those that the person reads.
    recogniser.languages = []() -> Task<std::vector<QLocale>> {
        std::vector<QLocale> languages;
        for (const auto& name : QLocale::system().uiLanguages())
            if (const auto language = spokenLanguage(QLocale(name));
                std::ranges::find(languages, language) == languages.end())
                languages.push_back(language);
        co_return languages;
    };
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
