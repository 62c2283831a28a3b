#pragma once

#include "AudioRecorder.h"
#include "KeptAwake.h"
#include "Observed.h"
#include "Speech.h"

#include <QQmlEngine>

/// A voice message that is being recorded, or spoken text for the composer. It belongs to the chat that it is
/// for, not to the view that shows it, so that what was said is kept when that goes.
class VoiceRecorder : public QObject, public std::enable_shared_from_this<VoiceRecorder> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("A chat makes it.")

public:
    enum Purpose { Message, Dictation };
    Q_ENUM(Purpose)
    enum State { Starting, Recording, Transcribing, Failed };
    Q_ENUM(State)

private:
    Q_PROPERTY(Purpose purpose MEMBER purpose CONSTANT)
    DERIVED(State, state)
    DERIVED(double, seconds)
    /// The last three seconds, from 0 to 1.
    DERIVED(QList<double>, levels)
    DERIVED(QString, error)
    DERIVED(bool, canRetry)

public:
    /// The file is made here, and deleted with this object unless `recorded` has handed it over.
    VoiceRecorder(Purpose purpose, QString file, SpeechRecogniser recogniser = {});
    ~VoiceRecorder() override;

    void record();
    /// Keeps what was said: it is handed over, or becomes text.
    Q_INVOKABLE void stop();
    Q_INVOKABLE void retry();
    Q_INVOKABLE void discard();
    /// For when the chat or the program closes: what was said of a voice message is still handed over.
    Task<> finish();

Q_SIGNALS:
    void recorded(double seconds);
    void transcribed(const QString& text);
    void discarded();

private:
    Task<> start();
    Task<std::monostate> end();
    Task<> transcribe();
    void fail(const QString& text);
    void drop();
    void addLevel(double decibels);

    const Purpose purpose;
    const QString file;
    const SpeechRecogniser recogniser;
    AudioRecorder recorder;
    KeptAwake awake{tr("Recording a voice message")};
    SharedTask<std::monostate> ending;
    bool handedOver = false;
    /// Nothing is told any more, also by what still ends.
    bool dropped = false;
    TaskScope scope;
};
