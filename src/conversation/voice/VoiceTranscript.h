#pragma once

#include "Observed.h"
#include "SharedPromise.h"
#include "Speech.h"

#include <QQmlEngine>

/// The text of a voice message. It is created again each time it is opened, and when another language is
/// selected.
class VoiceTranscript : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by VoiceMessageModel.")

public:
    struct Message {
        /// Returns the path of the file, which is downloaded if necessary.
        std::function<Task<QString>()> file;
        /// Returns false after the user has signed out or has stopped the downloads of the chat.
        std::function<bool()> isAvailable;
    };

private:
    DERIVED(QLocale, language)
    /// Sorted by name.
    DERIVED(QList<QLocale>, languages)
    DERIVED(bool, working)
    /// Empty until the speech has been converted.
    DERIVED(QString, text)
    DERIVED(QString, error)

public:
    VoiceTranscript(Message message, SpeechRecogniser recogniser);

    Q_INVOKABLE void retry();
    /// Converts the speech again, in this language.
    Q_INVOKABLE void readIn(const QLocale& spoken);
    Q_INVOKABLE static QString nameOf(const QLocale& language);

Q_SIGNALS:
    /// Emitted when the text must not be shown any more.
    void closed();

private:
    Task<> read();
    Task<> readLanguages();

    Message message;
    SpeechRecogniser recogniser;
    RunningTask reading;
    TaskScope scope;
};
