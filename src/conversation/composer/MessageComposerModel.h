#pragma once

#include "ChatVoice.h"
#include "Conversation.h"
#include "ViewModel.h"

/// The state of the composer, without its text field.
class MessageComposerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// Set only once.
    OBSERVED(Conversation*, conversation)
    /// The composer is visible. A recording is finished when it is hidden.
    OBSERVED(bool, seen)
    DERIVED(QString, recipient)
    DERIVED(bool, canSend)
    /// The id of the message that the draft replies to, or empty.
    DERIVED(QString, quoted)
    /// Why the draft couldn't be sent or a file couldn't be added; otherwise empty.
    DERIVED(QString, error)
    /// The path of the recording if the draft consists only of one; otherwise empty.
    DERIVED(QString, recording)
    DERIVED(ChatVoice*, voice)
    /// Records what the user is saying for this composer, or null.
    DERIVED(VoiceRecorder*, recorder)
    /// The `ChatLink` that the message will show as a card, or nothing.
    DERIVED(QVariant, link)

public:
    MessageComposerModel();
    ~MessageComposerModel() override;

    Q_INVOKABLE void removeQuote();
    Q_INVOKABLE void removeRecording();
    /// Removes the card, but not the link in the text.
    Q_INVOKABLE void removePreview();
    Q_INVOKABLE void dismissError();
    Q_INVOKABLE void record();
    Q_INVOKABLE void dictate();

protected:
    void begin() override;

private:
    void updateVisibility();
};
