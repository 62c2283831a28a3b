#pragma once

#include "AudioRecorder.h"
#include "Observed.h"
#include "SleepInhibitor.h"
#include "Speech.h"

#include <QQmlEngine>

/// Records a voice message or a dictation. It belongs to the chat, not to the view, so that the recording is
/// kept when the view is closed.
class VoiceRecorder : public QObject, public std::enable_shared_from_this<VoiceRecorder> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by ChatVoice.")

public:
    enum Purpose { Message, Dictation };
    Q_ENUM(Purpose)
    enum State { Starting, Recording, Transcribing, Failed };
    Q_ENUM(State)

private:
    Q_PROPERTY(Purpose purpose MEMBER purpose CONSTANT)
    DERIVED(State, state)
    DERIVED(double, seconds)
    /// The levels of the last three seconds, from 0 to 1.
    DERIVED(QList<double>, levels)
    DERIVED(QString, error)
    DERIVED(bool, canRetry)

public:
    /// Creates `file`, and deletes it with this object unless `recorded` has been emitted.
    VoiceRecorder(Purpose purpose, QString file, SpeechRecogniser recogniser = {});
    ~VoiceRecorder() override;

    void record();
    /// Ends the recording. A voice message is passed on with `recorded`, and a dictation is converted to
    /// text.
    Q_INVOKABLE void stop();
    Q_INVOKABLE void retry();
    Q_INVOKABLE void discard();
    /// Called when the chat or the program closes. A voice message is still passed on with `recorded`.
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
    SleepInhibitor awake{tr("Recording a voice message")};
    SharedTask<std::monostate> ending;
    bool handedOver = false;
    /// No more signals are emitted, even if tasks are still finishing.
    bool dropped = false;
    TaskScope scope;
};
