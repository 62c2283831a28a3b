#pragma once

#include "ChatMentionDraft.h"
#include "ChatPart.h"
#include "Draft.h"
#include "DraftFileImports.h"
#include "HistoryPage.h"

/// What the user writes in the chat and has not sent. It is kept at every change.
class ChatDraft : public ChatPart {
    Q_OBJECT
public:
    explicit ChatDraft(Conversation& room);

    /// Where it lies on this computer.
    static QString key(const QString& account, const QString& chat);

    const Draft& saved() const { return savedDraft.value(); }
    void setSaved(Draft draft);
    const ChatMentionDraft& editor() const { return mentionDraft.value(); }
    void setEditor(ChatMentionDraft editor);

    /// The message that it replies to.
    std::optional<SharedMessage> quote() const;
    /// None ends the reply.
    void chooseQuote(const ChatMessage* message);
    void removeAttachment(const QUuid& id);

    /// Moves the draft into the outbox. The caller then has it delivered.
    bool enqueue();
    bool canEditFailed() const;
    /// Takes a failed send back out of it.
    void editFailed(const QString& send);

    /// Why it could not be sent, or a file not be added; empty for no reason.
    ObservedValue<QString> error;
    DraftFileImports imports{*this, scope};

private:
    QProperty<Draft> savedDraft;
    QProperty<ChatMentionDraft> mentionDraft;
};
