#pragma once

#include "Failure.h"
#include "Task.h"

#include <QLocale>
#include <functional>

/// Converts speech to text on this computer. Debian has no recogniser that is good enough, so `transcribe` is
/// empty unless the person has chosen a program. Views then offer nothing that needs it.
struct SpeechRecogniser {
    std::function<Task<QString>(QString file, QLocale language)> transcribe;
    /// The languages that the recogniser supports.
    std::function<Task<std::vector<QLocale>>()> languages;

    explicit operator bool() const { return bool(transcribe); }

    /// The program in `VYN_SPEECH`, or none. Tests set another one before they open a chat.
    static SpeechRecogniser& current();
    /// A program that gets the path of a recording and the language, such as "de-DE", and prints what was
    /// said.
    static SpeechRecogniser ofProgram(const QString& program);
};

/// Why speech couldn't be converted to text.
class SpeechFailure final : public Failure {
public:
    enum Reason { Unavailable, UnknownLanguage, NoSpeech };

    explicit SpeechFailure(Reason reason)
        : reason(reason) {}
    QString description() const override;

    Reason reason;
};

/// Returns the language, or English if the desktop has none (the "C" locale).
QLocale spokenLanguage(const QLocale& language);

/// Returns the text exactly as the recogniser wrote it, including spaces at its ends. Throws if there is no
/// text.
Task<QString> transcribe(SpeechRecogniser recogniser, QString file, QLocale language);

/// The message for an error of `transcribe`.
QString describeSpeechError(const std::exception& error);
