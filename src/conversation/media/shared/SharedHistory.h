#pragma once

#include "Conversation.h"

class HistoryPassage;

/// Searches the older history of a chat for media, files and links. Pages that contain some stay loaded as
/// long as this object exists.
class SharedHistory {
public:
    explicit SharedHistory(std::shared_ptr<Conversation> conversation);

    /// Why the last page couldn't be loaded; otherwise empty.
    ObservedValue<QString> error;
    /// The cursor for the next older page; absent at the beginning of the chat.
    std::optional<QString> cursor() const;
    /// Many pages have been loaded since the last action of the person.
    bool paused() const { return loaded.value() >= maxPages; }
    void resume() { loaded = 0; }

    /// Loads another page. Sets `error` on failure instead of throwing.
    Task<> advance();

    static constexpr int maxPages = 10;

private:
    struct Place {
        std::optional<QString> cursor;
        bool operator==(const Place&) const = default;
    };
    Task<> fail(bool isOffline);

    const std::shared_ptr<Conversation> conversation;
    std::vector<std::shared_ptr<HistoryPassage>> pages;
    /// Absent before the first page, which continues where the chat's loaded messages end.
    QProperty<std::optional<Place>> next;
    QProperty<int> loaded;
};
