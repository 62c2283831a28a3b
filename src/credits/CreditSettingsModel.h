#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "CreditRecords.h"
#include "DeferredObserver.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The account's credits and their history, for the settings.
class CreditSettingsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString entry;
        QString title;
        QString time;
        /// The name of the chat in which the credits were spent; empty if there is none or it can't be shown.
        QString chat;
        QString amount;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::entry>;

    /// Set once.
    OBSERVED(ChatStore*, store)
    /// Empty until it is loaded.
    DERIVED(QString, balance)
    ASYNC_ACTION(loadingBalance)
    /// The rest of today's free credits; empty if they are included in the plan.
    DERIVED(QString, allowance)
    DERIVED(QString, resets)
    ROWS(Rows, entries)
    ASYNC_ACTION(loadingHistory)
    /// The history is being loaded again, and the old one can be used until then.
    DERIVED(bool, renewing)
    DERIVED(bool, hasMore)

public:
    /// Clears everything, and loads it again.
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void loadBalance();
    /// Loads the next entries.
    Q_INVOKABLE void loadHistory();
    /// Opens the chat in which these credits were spent.
    Q_INVOKABLE void openChat(const QString& entry);
    Q_INVOKABLE void openPlans();
    /// Call this when the window becomes active. Reloads everything after a possible purchase.
    Q_INVOKABLE void reloadAfterPurchase();

protected:
    void begin() override;

private:
    Task<> readBalance();
    /// Loads as many entries as are shown, and at least one more if `more` is set.
    Task<> readHistory(bool more);
    void showEntries();
    std::optional<Chat> chatOf(const CreditEntry& entry) const;

    /// Updates the rows when the chats are loaded, because their names may arrive after the history.
    DeferredObserver entriesChange{[this] { showEntries(); }};
    CreditHistory history;
    bool outdated = false;
    bool checkingPlans = false;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(CreditSettingsModel::Row, (), (entry, title, time, chat, amount))
