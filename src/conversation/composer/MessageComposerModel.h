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
    /// The composer isn't seen any longer.
    Q_INVOKABLE void leave();

protected:
    void begin() override;
};
