#pragma once

#include "HistoryPage.h"
#include "HistoryQuery.h"
#include "Observed.h"
#include "SearchPages.h"
#include "SearchedChats.h"

class SearchScope;

/// The results of one search: first those on this computer, then page by page those of the service. Its tasks
/// never fail, see `error`.
class SearchResults : public std::enable_shared_from_this<SearchResults> {
public:
    using Chats = std::vector<ChatSearchPage::Match>;
    using Messages = std::vector<SharedMessage>;

    /// The chats that were found by their names or their messages.
    QProperty<Chats> overview;
    QProperty<Messages> matches;
    /// The chats of the messages, to show their names and to open them.
    SearchedChats conversations;
    /// Why the last request failed, or empty.
    ObservedValue<QString> error;
    ObservedValue<bool> loading{true};
    /// The start of the next page of chats. Nothing before the first page and after the last one.
    ObservedValue<std::optional<qint64>> more;
    /// Like `more`, but for messages.
    ObservedValue<std::optional<QString>> before;

    /// Searches this computer. Stops when the service has responded.
    Task<> local(HistoryQuery query, SearchScope scope);
    /// Loads the next page of chats.
    Task<> loadOverview(QString text, Session session);
    /// Loads the next page of messages.
    Task<> loadMessages(HistoryQuery query, SearchScope scope);

private:
    struct Found;

    Task<> request(bool first, Session session, Task<> fetch);
    Task<> fetchOverview(QString text, Session session);
    Task<> fetchMessages(HistoryQuery query, SearchScope scope);
    void showLocal(const Found& found, const SearchScope& scope);

    /// The service has responded, so results of this computer are ignored from now on.
    bool receivedPage = false;
    Chats cachedNames;
};
