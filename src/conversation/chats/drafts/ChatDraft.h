#pragma once

#include "ChatMentionDraft.h"
#include "ChatPart.h"
#include "Draft.h"
#include "DraftFileImports.h"
#include "HistoryPage.h"

/// What the user has written in the chat but not sent yet. Every change is saved.
class ChatDraft : public ChatPart {
    Q_OBJECT
public:
    explicit ChatDraft(Conversation& conversation);

    /// The key under which the draft is saved.
    static QString key(const QString& account, const QString& chat);

    const Draft& saved() const { return savedDraft.value(); }
    void setSaved(Draft draft);
    const ChatMentionDraft& editor() const { return mentionDraft.value(); }
    void setEditor(ChatMentionDraft editor);

    /// The message that the draft replies to.
    std::optional<SharedMessage> quote() const;
    /// Null removes the reply.
    void chooseQuote(const ChatMessage* message);

    /// Whether something can be added: the user is signed in and may write in this chat.
    bool isOpen() const;
    /// Adds a file that was created for the draft, or deletes it if nothing can be added any more.
    void stage(const Attachment& file);
    void removeAttachment(const QUuid& id);
    /// Saves a running recording with the draft, in case the program is killed. It is then restored with a
    /// length of 0, and has to be finished with `endRecording`.
    void beginRecording(const Attachment& recording);
    /// Adds the recording with its length, or drops it if there is none.
    void endRecording(const Attachment& recording, std::optional<double> seconds);
    /// Replaces a photo by one with markup. Throws if the photo is no longer part of the draft.
    void replacePhoto(const QUuid& old, const Attachment& photo);

    /// Moves the draft into the outbox. The caller has to start the delivery.
    bool enqueue();
    bool canEditFailed() const;
    /// Moves a failed message from the outbox back into the draft.
    void editFailed(const QString& send);

    /// Why the draft couldn't be sent or a file couldn't be added; otherwise empty.
    ObservedValue<QString> error;
    DraftFileImports imports{*this, scope};

private:
    void store() const;
    bool isAsRestored() const;
    void dropSent();

    /// The draft of an earlier run. It may have been sent without the disk knowing, because the program ended
    /// too soon. If it is sent unchanged, it keeps its id, so that the service can detect the duplicate. Once
    /// it is edited, it gets a new one.
    std::optional<Draft> restored;
    QProperty<Draft> savedDraft;
    std::optional<Attachment> recorded;
    QProperty<ChatMentionDraft> mentionDraft;
};
