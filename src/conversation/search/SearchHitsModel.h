#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
#include "HistoryQuery.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "SearchHit.h"
#include "ViewModel.h"

class QueryEditor;
class SearchResults;

/// The results of a search as a list, which is updated while it is visible. The previous results stay until
/// there are new ones.
class SearchHitsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<SearchHit, &SearchHit::id>;

    /// The search. Set only once, like the next two properties.
    OBSERVED(QueryEditor*, search)
    OBSERVED(ChatStore*, store)
    /// The chat that is searched, or null for all chats.
    OBSERVED(Conversation*, conversation)
    /// Searches for chats, and only shows a few messages.
    OBSERVED(bool, overview)

    ROWS(Rows, rows)
    /// The row that was opened last, or -1.
    DERIVED(int, openedRow)
    /// The words for which the rows were found.
    DERIVED(QString, term)
    /// There are no results yet.
    DERIVED(bool, starting)
    /// Why there may be more results than the visible ones, or empty.
    DERIVED(QString, error)
    /// The title of the button that loads further rows, or empty.
    DERIVED(QString, moreTitle)
    /// There are more messages than the overview shows.
    DERIVED(bool, offersAll)
    /// Shown if there are no rows.
    DERIVED(QString, emptyTitle)

public:
    SearchHitsModel();
    ~SearchHitsModel() override;

    /// Loads the next page, or retries the one that failed.
    Q_INVOKABLE void load();
    Q_INVOKABLE void open(int row);
    /// Opens the first result as soon as it has been found.
    Q_INVOKABLE void openFirst();
    /// Cancels `openFirst`.
    Q_INVOKABLE void cancelOpenFirst() { opensFirst = false; }
    /// Only searches messages by the author of this one.
    Q_INVOKABLE void filterBySender(const QString& message);
    /// The subject of the profile card for a row.
    Q_INVOKABLE ProfileSubject profile(const Chat& chat) const { return ProfileSubject::of(chat); }
    Q_INVOKABLE bool isHidden(const Chat& chat) const;
    Q_INVOKABLE void showInChats(const Chat& chat);

protected:
    void begin() override;

Q_SIGNALS:
    /// Emitted when the rows belong to another search. The list then starts at the top, or at the row that
    /// was opened last if the person has returned to this search.
    void begun(int row);
    /// Emitted when a result is opened: a chat, or this message.
    void opened(const QString& message);

private:
    /// Everything that determines the results. If it changes, the search starts again.
    struct Subject {
        /// The part of a chat's history that may be searched.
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
        bool isSameSearch(const Subject& other) const {
            return query == other.query && overview == other.overview;
        }
    };
    using Results = std::shared_ptr<SearchResults>;

    Subject subject() const;
    void restartIfChanged();
    Task<> find(Results results, HistoryQuery query);
    Task<> loadPages(Results results, size_t minimum);
    Task<> loadPage(Results results);
    size_t size(const SearchResults& results) const;
    void update();
    Task<> show(Results results);
    void showState();
    void openWanted();

    DeferredObserver subjects{[this] { restartIfChanged(); }};
    DeferredObserver resultChanges{[this] { update(); }};
    /// Incremented when messages of any chat have changed.
    ObservedValue<int> revision;

    Subject wanted;
    Results results;
    /// The search on this computer has finished.
    ObservedValue<bool> searched;
    /// The search to which the rows belong.
    Subject shown;
    Results shownResults;
    bool opensFirst = false;
    /// The rows that were visible before are still being reloaded.
    ObservedValue<bool> refilling;
    bool resumes = false;

    RunningTask finding;
    RunningTask loading;
    RunningTask showing;
    TaskScope scope;
};
