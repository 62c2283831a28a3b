#pragma once

#include "Answer.h"
#include "Observed.h"
#include "Speech.h"

#include <QQmlEngine>

/// What is said in a voice message, made anew each time that it is opened or another language is chosen.
class VoiceTranscript : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It needs a voice message.")

public:
    struct Message {
        /// Gives the file of the message, and fetches it when it must.
        std::function<Task<QString>()> file;
        /// False once the person has signed out or stopped the downloads of the chat.
        std::function<bool()> isAvailable;
    };

private:
    OBSERVED(QLocale, language)
    /// By their names.
    DERIVED(QList<QLocale>, languages)
    DERIVED(bool, working)
    /// Empty until it is there.
    DERIVED(QString, text)
    DERIVED(QString, error)

public:
    VoiceTranscript(Message message, SpeechRecogniser recogniser);

    Q_INVOKABLE void retry();
    Q_INVOKABLE static QString nameOf(const QLocale& language);

Q_SIGNALS:
    /// There is nothing to be shown any longer.
    void closed();

private:
    Task<> read();
    Task<> readLanguages();

    Message message;
    SpeechRecogniser recogniser;
    QPropertyNotifier languageChange;
    RunningTask reading;
    TaskScope scope;
};
