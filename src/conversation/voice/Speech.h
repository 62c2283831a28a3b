#pragma once

#include "Failure.h"
#include "Task.h"

#include <QLocale>
#include <functional>

/// Turns speech into text on this computer. Debian has no recogniser that is good enough: until one is
/// plugged in, `transcribe` is empty and views offer nothing that needs it.
struct SpeechRecogniser {
    std::function<Task<QString>(QString file, QLocale language)> transcribe;
    /// What it understands.
    std::function<Task<std::vector<QLocale>>()> languages;

    explicit operator bool() const { return bool(transcribe); }

    /// That of this program. Whoever has one puts it here before the first chat opens.
    static SpeechRecogniser& current();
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

/// What was said, just as the recogniser wrote it, with blanks at its ends. Never an empty text.
Task<QString> transcribe(SpeechRecogniser recogniser, QString file, QLocale language);

/// What to tell of an error of `transcribe`.
QString describeSpeechError(const std::exception& error);
