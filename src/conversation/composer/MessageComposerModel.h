#pragma once

#include "ChatVoice.h"
#include "Conversation.h"
#include "ViewModel.h"

/// What stands around the field in which a message is written.
class MessageComposerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// Stays as it is.
    OBSERVED(Conversation*, room)
    /// Whoever speaks into it goes on only as long as it is seen.
    OBSERVED(bool, seen)
    DERIVED(QString, recipient)
    /// There is something to send.
    DERIVED(bool, canSend)
    /// The message that the draft replies to; empty for none.
    DERIVED(QString, quoted)
    /// Why the draft could not be sent, or a file not be added; empty for no reason.
    DERIVED(QString, error)
    /// The path of the recording, when the draft is nothing but one; else empty.
    DERIVED(QString, recording)
    DERIVED(ChatVoice*, voice)
    /// Of what is spoken into this composer now; null for nothing.
    DERIVED(VoiceRecorder*, recorder)
    /// The `ChatLink` that the message will show as a card; none for no card.
    DERIVED(QVariant, link)

public:
    MessageComposerModel();
    ~MessageComposerModel() override;

    Q_INVOKABLE void removeQuote();
    Q_INVOKABLE void removeRecording();
    /// The link stays in the text, without a card.
    Q_INVOKABLE void removePreview();
    Q_INVOKABLE void dismissError();
    Q_INVOKABLE void record();
    Q_INVOKABLE void dictate();

protected:
    void begin() override;

private:
    void comeOrGo();

    QPropertyNotifier seenChange;
};
