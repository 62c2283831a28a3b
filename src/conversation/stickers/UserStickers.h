#pragma once

#include "RowModel.h"
#include "Session.h"

#include <QUuid>

struct APIRequest;
struct ChatMessage;
struct FileChoice;
class Conversation;

/// One of the user's own stickers.
struct UserSticker {
    QUuid stickerId;
    /// The address of its picture, which changes after a while.
    QString url;
    bool operator==(const UserSticker&) const = default;
};
BOOST_DESCRIBE_STRUCT(UserSticker, (), (stickerId, url))

/// The account's own stickers, as the service stores them. They are empty until `load` has been called. Only
/// one change can be made at a time.
class UserStickers : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the session.")
    using Items = RowModel<UserSticker, &UserSticker::stickerId>;

    ROWS(Items, items)
    /// A sticker is being added, saved or removed.
    DERIVED(bool, busy)
    /// Why the last change or load has failed, or empty.
    DERIVED(QString, error)
    DERIVED(bool, canRetry)

public:
    explicit UserStickers(Session session);

    bool contains(const QUuid& sticker) const { return items.indexOf(sticker) >= 0; }
    /// The address of a sticker's picture, or empty if the user doesn't have this sticker. Can be used in
    /// bindings.
    QString url(const QUuid& sticker) const;

    // These tasks never fail, see `error`.
    Task<> load();
    /// Creates a sticker from a picture file.
    Task<> add(QString file);
    Task<> remove(QUuid sticker);
    Task<> retry();
    /// Saves the sticker in a message. Errors can be shown to the person.
    Task<> save(ChatMessage message);
    /// Starts `save`. If it fails, the chat shows the error.
    void saveInBackground(const ChatMessage& message, Conversation& conversation);

    // These functions start the tasks above
    Q_INVOKABLE void refresh();
    /// Lets the person select a picture first.
    Q_INVOKABLE void choosePhoto();
    Q_INVOKABLE void chooseFile();
    Q_INVOKABLE void removeSticker(const QUuid& sticker);
    Q_INVOKABLE void tryAgain();

    /// Returns false if the sticker can't be sent.
    Q_INVOKABLE bool send(const QUuid& sticker, Conversation* conversation);

private:
    Task<> choose(FileChoice choice);
    Task<> insert(APIRequest request);
    Task<> upload(APIRequest request);
    /// Sets what `retry` does. A load doesn't replace a change.
    void remember(std::function<Task<>()> work, bool isLoad = false);
    void forget();

    std::function<Task<>()> retryTask;
    bool isLoadAgain = false;
    /// Counts the loads, because only the latest one may have an effect.
    int loads = 0;
};
