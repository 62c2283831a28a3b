#pragma once

#include "Conversation.h"

class HistoryPassage;

/// Goes back in a chat's history for what was shared in it. Pages with something of it stay loaded as long as
/// this object.
class SharedHistory {
public:
    explicit SharedHistory(std::shared_ptr<Conversation> room);

    /// Why the last page could not be loaded; empty for no reason.
    ObservedValue<QString> error;
    /// Where the next older page ends; none at the beginning of the chat.
    std::optional<QString> cursor() const;
    /// Many pages were loaded since the person has done something.
    bool paused() const { return loaded.value() >= mostPages; }
    void resume() { loaded = 0; }

    /// Loads one more page. It never fails: see `error`.
    Task<> advance();

    static constexpr int mostPages = 10;

private:
    struct Place {
        std::optional<QString> cursor;
        bool operator==(const Place&) const = default;
    };
    Task<> fail(bool isOffline);

    const std::shared_ptr<Conversation> room;
    std::vector<std::shared_ptr<HistoryPassage>> pages;
    /// None before the first page, which follows what the chat itself holds.
    QProperty<std::optional<Place>> next;
    QProperty<int> loaded;
};
