#pragma once

#include "Answer.h"
#include "Files.h"
#include "Gate.h"
#include "Observed.h"
#include "SavedMessage.h"
#include "Session.h"

#include <QSet>
#include <functional>

class Conversation;
class MediaCache;
struct MessagePart;
struct Outgoing;

/// The messages that the person keeps on this computer, with copies of their files. They are never sent
/// anywhere, and go when the account is removed from here.
class SavedMessages : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    /// Something is being saved.
    DERIVED(bool, busy)
    /// They are there but can't be read. They stay as they are then, and nothing more is saved.
    DERIVED(bool, unavailable)
    /// Why they could not be opened, or one not be fetched or deleted; empty for no reason.
    DERIVED(QString, error)

public:
    explicit SavedMessages(Session session);

    /// Everything that an account has saved lies in it.
    static QString directory(const QString& account, const QString& root = Files::applicationSupport());

    /// The newest first.
    QProperty<std::vector<SavedMessage>> items;

    bool contains(const ChatMessage& message) const;
    /// Keeps copies of messages of the chat. False when that has not worked for all: see `MessageActions`.
    Answer<bool> save(std::vector<ChatMessage> messages, std::shared_ptr<Conversation> room);
    /// Where the copy of a file lies; none for one that is missing.
    std::optional<QUrl> url(const SavedMessage& save, int file) const;
    /// Fetches a missing file again.
    void retry(const QUuid& save, int file);
    void remove(const QSet<QUuid>& saves);
    /// Makes new messages of them, the last one first. Throws what to tell the person.
    Task<std::vector<Outgoing>> outgoing(std::vector<SavedMessage> saves) const;
    /// Sends those to the chat. Fails with what to tell the person.
    Answer<std::monostate> forward(std::vector<SavedMessage> saves, std::shared_ptr<Conversation> room);

private:
    using Items = std::vector<SavedMessage>;

    Task<> saveAll(std::vector<ChatMessage> messages, std::shared_ptr<Conversation> room, Answer<bool> done);
    Task<> saveOne(ChatMessage message, std::shared_ptr<Conversation> room);
    Task<SavedMessage::File> copy(MessagePart part, QString target, MediaCache& media) const;
    Task<> fetchAgain(SavedMessage save, int file);
    Task<SavedMessage::File> fetch(SavedMessage save, int file) const;
    Task<> removeAll(QSet<QUuid> saves);
    Task<> send(std::vector<SavedMessage> saves, std::shared_ptr<Conversation> room) const;
    /// Writes the list as the change leaves it, then makes it the current one.
    Task<> persist(std::function<void(Items&)> change);

    QString folderOf(const QUuid& save) const;
    QString folderOf(const QUuid& save, int file) const;

    const QString folder;
    /// Each change begins with the list that the one before has left.
    Gate writing;
};
