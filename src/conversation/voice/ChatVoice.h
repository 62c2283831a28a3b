#pragma once

#include "Attachment.h"
#include "ChatDictation.h"
#include "ChatPart.h"
#include "VoiceRecorder.h"

/// Speaking instead of writing in a chat: a recording or a dictation takes the place of a composer, and a
/// recording can become text and a recording again. Several windows may show the chat, each with its
/// composer.
class ChatVoice : public ChatPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat.")
    /// There is something that turns speech into text.
    Q_PROPERTY(bool recognises READ recognises CONSTANT)
    /// Of what is spoken now; null for nothing.
    DERIVED(VoiceRecorder*, recorder)
    /// The recording of the draft is becoming text.
    DERIVED(bool, converting)
    /// The draft's text was a recording, which can be had back.
    DERIVED(bool, canUseRecording)

public:
    explicit ChatVoice(Conversation& room);
    ~ChatVoice() override;
    /// Another account begins: what is being said is kept for when this one comes back.
    void end() override;

    /// In place of that composer; without one, of all.
    void record(const QObject* composer = nullptr);
    void dictate(const QObject* composer = nullptr);
    Q_INVOKABLE void convert();
    Q_INVOKABLE void cancelConversion();
    Q_INVOKABLE void useRecording();
    /// Somebody speaks in place of it.
    bool isHeardIn(const QObject& composer) const;
    void enter(const QObject& composer);
    /// Nobody sees the composer any longer: a voice message that is being recorded there ends up in the
    /// draft, a dictation is dropped. With the last one the recording no longer becomes text.
    void leave(const QObject& composer);

private:
    bool recognises() const { return bool(recogniser); }
    void open(VoiceRecorder::Purpose purpose, const QObject* composer);
    void close();
    void drop();
    void keep(double seconds);
    void insert(const QString& text);
    Task<> finish(std::shared_ptr<VoiceRecorder> last);
    Task<std::monostate> finishForLater(std::shared_ptr<VoiceRecorder> last);
    Task<> convertVoice(Attachment recording);
    Task<> recover(Attachment recording);

    const SpeechRecogniser recogniser = SpeechRecogniser::current();
    /// Those that are seen.
    std::vector<const QObject*> composers;
    ObservedValue<const QObject*> place;
    std::shared_ptr<VoiceRecorder> held;
    /// Where it is recorded to.
    Attachment file;
    ChatDictation dictation;
    /// Of the draft that is nothing but a recording.
    ObservedValue<QUuid> recording;
    QPropertyNotifier recordingChange;
    RunningTask conversion;
    SharedTask<std::monostate> lastWords;
};
