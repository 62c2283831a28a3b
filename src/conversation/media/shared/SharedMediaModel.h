#pragma once

#include "Answer.h"
#include "ChatMediaItem.h"
#include "Follower.h"
#include "History.h"
#include "RowModel.h"
#include "SharedHistory.h"
#include "ViewModel.h"

#include <QSizeF>

/// A photo that was shared in a chat.
struct SharedPhoto {
    QString id;
    QString message;
    /// A `ChatMediaItem`.
    QVariant media;
    QSizeF size;

    bool operator==(const SharedPhoto&) const = default;
};
BOOST_DESCRIBE_STRUCT(SharedPhoto, (), (id, message, media, size))

/// A message that shared something else.
struct SharedEntry {
    QString message;
    QString author;
    /// For `MessageContent`.
    QVariantList elements;
    QStringList links;

    bool operator==(const SharedEntry&) const = default;
};
BOOST_DESCRIBE_STRUCT(SharedEntry, (), (message, author, elements, links))

/// What was shared in a chat, the newest first. While the end of it is seen, older messages are loaded.
class SharedMediaModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Photos = RowModel<SharedPhoto, &SharedPhoto::id>;
    using Entries = RowModel<SharedEntry, &SharedEntry::message>;
    /// Set once.
    OBSERVED(Conversation*, room)
    /// Which of these is shown: photos, videos, files, links.
    OBSERVED(int, category)
    /// The person sees the end of the list.
    OBSERVED(bool, atEnd)
    DERIVED(bool, busy)
    /// Why there is no more, or why nothing could be loaded; empty for no reason.
    DERIVED(QString, failure)
    /// The user can no longer read the chat.
    DERIVED(bool, denied)
    /// Much was searched in vain: the person has to say that it shall go on.
    DERIVED(bool, paused)
    /// Nothing of the kind was ever shared.
    DERIVED(bool, empty)
    ROWS(Photos, photos)
    ROWS(Entries, entries)

public:
    ~SharedMediaModel() override;

    /// The person goes on looking.
    Q_INVOKABLE void resume();
    Q_INVOKABLE void retry();

protected:
    void begin() override;

private:
    enum Category { photoCategory, videoCategory, fileCategory, linkCategory };
    using LinkIndex = std::map<QString, QStringList>;

    void followState();
    void followHistory();
    void update();
    std::vector<SharedPhoto> sharedPhotos() const;
    SharedEntry entryOf(const ChatMessage& message) const;
    Task<> indexLinks(std::vector<SharedMessage> messages);
    void loadOlder();
    Task<> loadWhileSeen();

    std::shared_ptr<Conversation> chat;
    std::unique_ptr<SharedHistory> older;
    /// Of the messages that `indexed` holds.
    LinkIndex links;
    ObservedValue<bool> indexing;
    std::vector<SharedMessage> indexed;
    Follower rows{[this] { update(); }};
    Follower history{[this] { followHistory(); }};
    std::vector<QPropertyNotifier> changes;
    RunningTask index;
    RunningTask loading;
    TaskScope scope;
};
