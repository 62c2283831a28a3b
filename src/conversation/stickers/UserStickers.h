#pragma once

#include "RowModel.h"
#include "Session.h"

#include <QUuid>

struct APIRequest;
struct ChatMessage;
struct FileChoice;
class Conversation;

/// A sticker that the person has at hand.
struct UserSticker {
    QUuid stickerId;
    /// Of its picture. It is another one after a while.
    QString url;
    bool operator==(const UserSticker&) const = default;
};
BOOST_DESCRIBE_STRUCT(UserSticker, (), (stickerId, url))

/// The account's own stickers, as the service keeps them. They are there once somebody has loaded them. One
/// change at a time.
class UserStickers : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    using Items = RowModel<UserSticker, &UserSticker::stickerId>;

    ROWS(Items, items)
    /// One is being added, saved or removed.
    DERIVED(bool, busy)
    /// Why the last change or load did not work; empty for no reason.
    DERIVED(QString, error)
    /// It can be tried again.
    DERIVED(bool, canRetry)

public:
    explicit UserStickers(Session session);

    bool holds(const QUuid& sticker) const { return items.indexOf(sticker) >= 0; }
    /// Of the sticker's picture; empty when it is none of them. Bindings follow them.
    QString url(const QUuid& sticker) const;

    // None of them fails: see `error`.
    Task<> load();
    /// Makes one of the picture in this file.
    Task<> add(QString file);
    Task<> remove(QUuid sticker);
    Task<> retry();
    /// Keeps the sticker that the message consists of. Throws what to tell the person.
    Task<> save(ChatMessage message);
    /// The same, begun: its chat tells when that has not worked.
    void keep(const ChatMessage& message, Conversation& room);

    // The same, begun
    Q_INVOKABLE void refresh();
    /// Asks for a picture first.
    Q_INVOKABLE void choosePhoto();
    Q_INVOKABLE void chooseFile();
    Q_INVOKABLE void removeSticker(const QUuid& sticker);
    Q_INVOKABLE void tryAgain();

    /// Sends one of them. False where that can't be.
    Q_INVOKABLE bool send(const QUuid& sticker, Conversation* room);

private:
    Task<> choose(FileChoice choice);
    Task<> insert(APIRequest request);
    Task<> upload(APIRequest request);
    /// What `retry` does. A load takes the place of no other.
    void remember(std::function<Task<>()> work, bool isLoad = false);
    void forget();

    std::function<Task<>()> again;
    bool isLoadAgain = false;
    /// Counts the loads: only the last one has a say.
    int loads = 0;
};
