#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "HistoryQuery.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "SearchHit.h"
#include "ViewModel.h"

class QueryEditor;
class SearchResults;

/// What a search has found, as a list that follows the search while it is shown. What was found last stays
/// until there is something in its place.
class SearchHitsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<SearchHit, &SearchHit::id>;

    /// What is searched for. Set once, like the next two.
    OBSERVED(QueryEditor*, search)
    OBSERVED(ChatStore*, store)
    /// The one chat that is searched; null for all.
    OBSERVED(Conversation*, room)
    /// Chats are looked for, and only a few messages are shown.
    OBSERVED(bool, overview)

    ROWS(Rows, rows)
    /// The row that was opened last; -1 for none.
    DERIVED(int, openedRow)
    /// What the rows were found by.
    DERIVED(QString, term)
    /// There is nothing to show yet.
    DERIVED(bool, starting)
    /// Why there may be more than is shown; empty for no reason.
    DERIVED(QString, error)
    /// The button that shows further rows; empty for none.
    DERIVED(QString, moreTitle)
    /// There are more messages than the overview shows.
    DERIVED(bool, offersAll)
    /// Stands in the place of rows when there are none.
    DERIVED(QString, emptyTitle)

public:
    SearchHitsModel();
    ~SearchHitsModel() override;

    /// The next page, or once more the one that failed.
    Q_INVOKABLE void load();
    Q_INVOKABLE void open(int row);
    /// The first row, as soon as it is there.
    Q_INVOKABLE void openFirst();
    /// It is no longer wanted.
    Q_INVOKABLE void stay() { opensFirst = false; }
    /// Only messages of whoever wrote this one.
    Q_INVOKABLE void filterBySender(const QString& message);
    /// Whom the card of a row is about.
    Q_INVOKABLE ProfileSubject profile(const Chat& chat) const { return ProfileSubject::of(chat); }
    Q_INVOKABLE bool isHidden(const Chat& chat) const;
    Q_INVOKABLE void showInChats(const Chat& chat);

protected:
    void begin() override;

Q_SIGNALS:
    /// The rows are those of another search: they are read from the top or, by who has come back to it, from
    /// the row that was opened last.
    void begun(int row);
    /// A chat was opened, or is to show this message of it.
    void opened(const QString& message);

private:
    /// Anything that makes it another search.
    struct Subject {
        /// What a chat may show of its history.
        struct Boundary {
            QString id;
            std::optional<QString> member;
            qint64 cleared = 0;
            bool denied = false;
            bool operator==(const Boundary&) const = default;
        };

        HistoryQuery query;
        bool overview = false;
        int revision = 0;
        std::vector<Boundary> chats;
        bool operator==(const Subject&) const = default;
        bool asksFor(const Subject& other) const {
            return query == other.query && overview == other.overview;
        }
    };
    using Results = std::shared_ptr<SearchResults>;

    Subject subject() const;
    void look();
    Task<> find(Results results, HistoryQuery query);
    Task<> loadPages(Results results, size_t least);
    Task<> loadPage(Results results);
    size_t size(const SearchResults& results) const;
    void update();
    Task<> show(Results results);
    void showState();
    void openWanted();

    Follower subjects{[this] { look(); }};
    Follower news{[this] { update(); }};
    /// Counts what has happened to messages of any chat.
    ObservedValue<int> revision;

    Subject wanted;
    Results results;
    /// This computer has looked for them.
    ObservedValue<bool> searched;
    /// What the rows are.
    Subject shown;
    Results shownResults;
    bool opensFirst = false;
    /// As many rows as were shown before are on their way.
    ObservedValue<bool> refilling;
    bool resumes = false;

    RunningTask finding;
    RunningTask loading;
    RunningTask showing;
    TaskScope scope;
};
