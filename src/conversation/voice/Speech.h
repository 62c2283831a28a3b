#pragma once

#include "Failure.h"
#include "Task.h"

#include <QLocale>
#include <functional>

/// Turns speech into text on this computer. Debian has no recogniser that is good enough: unless the person
/// names one, `transcribe` is empty and views offer nothing that needs it.
struct SpeechRecogniser {
    std::function<Task<QString>(QString file, QLocale language)> transcribe;
    /// What it understands.
    std::function<Task<std::vector<QLocale>>()> languages;

    explicit operator bool() const { return bool(transcribe); }

    /// The program that VYN_SPEECH names, or none. Tests put another one here before a chat opens.
    static SpeechRecogniser& current();
    /// A program that gets the path of a recording and the language, such as "de-DE", and prints what was
    /// said.
    static SpeechRecogniser ofProgram(const QString& program);
};

/// Why there is no text, in a sentence for the person.
class SpeechFailure final : public Failure {
public:
    enum Reason { Unavailable, UnknownLanguage, NoSpeech };

    explicit SpeechFailure(Reason reason)
        : reason(reason) {}
    QString description() const override;

    Reason reason;
};

/// Who uses a desktop without a language of its own speaks English.
QLocale spokenLanguage(const QLocale& language);

/// What was said, just as the recogniser wrote it, with blanks at its ends. Never an empty text.
Task<QString> transcribe(SpeechRecogniser recogniser, QString file, QLocale language);

/// What to tell of an error of `transcribe`.
QString describeSpeechError(const std::exception& error);
