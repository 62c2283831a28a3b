#pragma once

#include "HistoryPage.h"
#include "HistoryQuery.h"
#include "Observed.h"
#include "SearchPages.h"
#include "SearchRooms.h"

class SearchScope;

/// What one search has found: at first on this computer, then page by page what the service knows. Its tasks
/// never fail: see `error`.
class SearchResults : public std::enable_shared_from_this<SearchResults> {
public:
    using Chats = std::vector<ChatSearchPage::Match>;
    using Messages = std::vector<SharedMessage>;

    /// Chats found by their names or by what was said in them.
    QProperty<Chats> overview;
    QProperty<Messages> matches;
    /// The chats of the messages, by which they are named and opened.
    SearchRooms rooms;
    /// Why the last request failed; empty for no reason.
    ObservedValue<QString> error;
    ObservedValue<bool> loading{true};
    /// Where the next page of chats begins; none before the first and after the last.
    ObservedValue<std::optional<qint64>> more;
    /// The same for messages.
    ObservedValue<std::optional<QString>> before;

    /// What this computer holds. It ends where the service has answered.
    Task<> local(HistoryQuery query, SearchScope scope);
    /// The next page of chats.
    Task<> loadOverview(QString text, Session session);
    /// The next page of messages.
    Task<> loadMessages(HistoryQuery query, SearchScope scope);

private:
    struct Found;

    Task<> request(bool first, Session session, Task<> fetch);
    Task<> fetchOverview(QString text, Session session);
    Task<> fetchMessages(HistoryQuery query, SearchScope scope);
    void showLocal(const Found& found, const SearchScope& scope);

    /// Later answers of this computer would be worse.
    bool receivedPage = false;
    Chats cachedNames;
};
