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

    /// Whether something may be added: the person is signed in and may write here.
    bool isOpen() const;
    /// Adds a file that was made for it, which goes where it can't be added any longer.
    void stage(const Attachment& file);
    void removeAttachment(const QUuid& id);
    /// What is being said already belongs to the stored draft, should the program be killed. It comes back
    /// with no length then, and ends as below.
    void beginRecording(const Attachment& recording);
    /// With its length; without one there is nothing to be kept of it.
    void endRecording(const Attachment& recording, std::optional<double> seconds);
    /// Puts one that was marked up in the place of a photo. Throws when that has gone.
    void replacePhoto(const QUuid& old, const Attachment& photo);

    /// Moves the draft into the outbox. The caller then has it delivered.
    bool enqueue();
    bool canEditFailed() const;
    /// Takes a failed send back out of it.
    void editFailed(const QString& send);

    /// Why it could not be sent, or a file not be added; empty for no reason.
    ObservedValue<QString> error;
    DraftFileImports imports{*this, scope};

private:
    void store() const;
    bool isAsRestored() const;
    void dropSent();

    /// What an earlier run has left. It may have been sent, and the disk not have learned of it: then it goes
    /// again under its old id, and as soon as it has become another draft under a new one.
    std::optional<Draft> restored;
    QProperty<Draft> savedDraft;
    std::optional<Attachment> recorded;
    QProperty<ChatMentionDraft> mentionDraft;
};
