#pragma once

#include "ChatMediaItem.h"
#include "DeferredObserver.h"
#include "History.h"
#include "RowModel.h"
#include "SharedHistory.h"
#include "SharedPromise.h"
#include "ViewModel.h"

#include <QSizeF>

/// A photo that was shared in a chat.
struct SharedPhoto {
    QString id;
    QString message;
    ChatMediaItem media;
    QSizeF size;

    bool operator==(const SharedPhoto&) const = default;
};
BOOST_DESCRIBE_STRUCT(SharedPhoto, (), (id, message, media, size))

/// A message with shared videos, files or links.
struct SharedEntry {
    QString message;
    QString author;
    /// The elements for `MessageContent`.
    QVariantList elements;
    QStringList links;

    bool operator==(const SharedEntry&) const = default;
};
BOOST_DESCRIBE_STRUCT(SharedEntry, (), (message, author, elements, links))

/// The media, files and links in a chat, with the newest first. While the end of the list is visible, older
/// messages are loaded.
class SharedMediaModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Photos = RowModel<SharedPhoto, &SharedPhoto::id>;
    using Entries = RowModel<SharedEntry, &SharedEntry::message>;
    /// Set once.
    OBSERVED(Conversation*, conversation)
    /// The index of the category: photos, videos, files or links.
    OBSERVED(int, category)
    /// The end of the list is visible.
    OBSERVED(bool, atEnd)
    DERIVED(bool, busy)
    /// Why messages couldn't be loaded; otherwise empty.
    DERIVED(QString, failure)
    /// The user can no longer read the chat.
    DERIVED(bool, denied)
    /// The search has paused after many pages, until the person continues it.
    DERIVED(bool, paused)
    /// The chat has nothing of this category.
    DERIVED(bool, empty)
    ROWS(Photos, photos)
    ROWS(Entries, entries)

public:
    ~SharedMediaModel() override;

    /// Continues a paused search.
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
    /// The links in the messages of `indexed`, by message id.
    LinkIndex links;
    ObservedValue<bool> indexing;
    std::vector<SharedMessage> indexed;
    DeferredObserver rows{[this] { update(); }};
    DeferredObserver history{[this] { followHistory(); }};
    RunningTask index;
    RunningTask loading;
    TaskScope scope;
};
