#pragma once

#include "AsyncMutex.h"
#include "Files.h"
#include "Observed.h"
#include "SavedMessage.h"
#include "Session.h"
#include "SharedPromise.h"

#include <QSet>
#include <functional>

class Conversation;
class MediaCache;
struct MessagePart;
struct Outgoing;

/// The messages that the person has saved on this computer, with copies of their files. They are never
/// uploaded, and are deleted when the account is removed from this computer.
class SavedMessages : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the session.")
    /// Something is being saved.
    DERIVED(bool, busy)
    /// There are saved messages, but they can't be read. They are left unchanged, and nothing more can be
    /// saved.
    DERIVED(bool, unavailable)
    /// Why the saved messages couldn't be opened, or why one couldn't be downloaded or deleted; otherwise
    /// empty.
    DERIVED(QString, error)

public:
    explicit SavedMessages(Session session);

    /// The folder with everything that an account has saved.
    static QString directory(const QString& account, const QString& root = Files::applicationSupport());

    /// The newest first.
    ObservedValue<std::vector<SavedMessage>> items;

    bool contains(const ChatMessage& message) const;
    /// Saves copies of the chat's messages. The result is false if one of them couldn't be saved, see
    /// `MessageActions`.
    SharedPromise<bool> save(std::vector<ChatMessage> messages, std::shared_ptr<Conversation> conversation);
    /// The copy of a file, or nothing if it is missing.
    std::optional<QUrl> url(const SavedMessage& save, int file) const;
    /// Downloads a missing file again.
    void retry(const QUuid& save, int file);
    void remove(const QSet<QUuid>& saves);
    /// Creates new messages from the saved ones, in reverse order. Errors can be shown to the person.
    Task<std::vector<Outgoing>> outgoing(std::vector<SavedMessage> saves) const;
    /// Sends the saved messages to the chat. Errors can be shown to the person.
    SharedPromise<std::monostate> forward(std::vector<SavedMessage> saves,
                                          std::shared_ptr<Conversation> conversation);

private:
    using Items = std::vector<SavedMessage>;

    Task<> saveAll(std::vector<ChatMessage> messages, std::shared_ptr<Conversation> conversation,
                   SharedPromise<bool> done);
    Task<> saveOne(ChatMessage message, std::shared_ptr<Conversation> conversation);
    Task<SavedMessage::File> copy(MessagePart part, QString target, MediaCache& media) const;
    Task<> fetchAgain(SavedMessage save, int file);
    Task<SavedMessage::File> fetch(SavedMessage save, int file) const;
    Task<> removeAll(QSet<QUuid> saves);
    Task<> send(std::vector<SavedMessage> saves, std::shared_ptr<Conversation> conversation) const;
    /// Writes the changed list to the disk before it becomes the current one.
    Task<> persist(std::function<void(Items&)> change);

    QString folderOf(const QUuid& save) const;
    QString folderOf(const QUuid& save, int file) const;

    const QString folder;
    /// Changes are made one after the other, so that each of them begins with the latest list.
    AsyncMutex writing;
};
