#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "CreditRecords.h"
#include "Follower.h"
#include "RowModel.h"
#include "ViewModel.h"

/// An account's credits and what they were spent on, as the settings show them.
class CreditSettingsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString entry;
        QString title;
        QString time;
        /// Where the credits were spent; empty for no chat that can be shown.
        QString chat;
        QString amount;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::entry>;

    /// Set once.
    OBSERVED(ChatStore*, store)
    /// Empty until it is known.
    DERIVED(QString, balance)
    ATTEMPT(loadingBalance)
    /// What is left of today's free credits; empty where the plan has them.
    DERIVED(QString, allowance)
    DERIVED(QString, resets)
    ROWS(Rows, entries)
    ATTEMPT(loadingHistory)
    /// What is shown is read anew, and stays usable meanwhile.
    DERIVED(bool, renewing)
    DERIVED(bool, hasMore)

public:
    /// Begins anew.
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void loadBalance();
    /// The next entries.
    Q_INVOKABLE void loadHistory();
    /// The chat in which these credits were spent.
    Q_INVOKABLE void openChat(const QString& entry);
    Q_INVOKABLE void openPlans();
    /// The person has come back, perhaps from a purchase.
    Q_INVOKABLE void comeBack();

protected:
    void begin() override;

private:
    Task<> readBalance();
    /// As far as it is shown, and further for `more`.
    Task<> readHistory(bool more);
    void showEntries();
    std::optional<Chat> chatOf(const CreditEntry& entry) const;

    /// The chats may come later than what was spent in them.
    Follower entriesChange{[this] { showEntries(); }};
    CreditHistory history;
    bool outdated = false;
    bool checkingPlans = false;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(CreditSettingsModel::Row, (), (entry, title, time, chat, amount))
