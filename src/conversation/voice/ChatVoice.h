#pragma once

#include "Attachment.h"
#include "ChatDictation.h"
#include "ChatPart.h"
#include "VoiceRecorder.h"

/// Voice messages and dictation in a chat. While the user is speaking, a recorder is shown instead of the
/// composer. A recording in the draft can be converted to text and back. The chat may be open in several
/// windows, each with its own composer.
class ChatVoice : public ChatPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the chat.")
    /// Speech can be converted to text on this computer.
    Q_PROPERTY(bool recognises READ recognises CONSTANT)
    /// Records what the user is saying, or null.
    DERIVED(VoiceRecorder*, recorder)
    /// The recording in the draft is being converted to text.
    DERIVED(bool, converting)
    /// The text in the draft was made from a recording, which can be restored.
    DERIVED(bool, canUseRecording)

public:
    explicit ChatVoice(Conversation& conversation);
    ~ChatVoice() override;
    /// Called when the account changes. A voice message that is being recorded is saved in the draft.
    void end() override;

    /// Shows the recorder instead of `composer`, or instead of all composers if it is null.
    void record(const QObject* composer = nullptr);
    void dictate(const QObject* composer = nullptr);
    Q_INVOKABLE void convert();
    Q_INVOKABLE void cancelConversion();
    Q_INVOKABLE void useRecording();
    /// Returns whether the recorder is shown instead of this composer.
    bool replacesComposer(const QObject& composer) const;
    void addComposer(const QObject& composer);
    /// Called when a composer is hidden. If a voice message is being recorded there, it is saved in the
    /// draft, but a dictation is discarded. If no other composer is visible, this also stops a conversion to
    /// text.
    void removeComposer(const QObject& composer);

private:
    bool recognises() const { return bool(recogniser); }
    void open(VoiceRecorder::Purpose purpose, const QObject* composer);
    void close();
    void drop();
    void saveRecording(double seconds);
    void insert(const QString& text);
    Task<> finish(std::shared_ptr<VoiceRecorder> last);
    Task<std::monostate> finishInBackground(std::shared_ptr<VoiceRecorder> last);
    Task<> convertVoice(Attachment recording);
    Task<> recover(Attachment recording);

    const SpeechRecogniser recogniser = SpeechRecogniser::current();
    /// The visible composers.
    std::vector<const QObject*> composers;
    ObservedValue<const QObject*> place;
    std::shared_ptr<VoiceRecorder> currentRecorder;
    /// The file to which the recorder writes.
    Attachment file;
    ChatDictation dictation;
    /// The id of the recording, if the draft consists only of one.
    ObservedValue<QUuid> recording;
    RunningTask conversion;
    SharedTask<std::monostate> finishing;
};
