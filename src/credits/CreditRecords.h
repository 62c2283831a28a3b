#pragma once

#include "Json.h"

#include <QUuid>

// "Atoms" are hundredths of a credit.

struct CreditBalance {
    /// The free credits of each day.
    struct Allowance {
        std::optional<QString> status;
        qint64 todayRemainingAtoms = 0;
        qint64 todayLimitAtoms = 0;
        std::optional<QString> resetsAt;
    };

    qint64 balanceAtoms = 0;
    std::optional<Allowance> dailyFreeCredits;

    /// Returns the amount in credits, without unnecessary digits.
    static QString format(qint64 atoms, const QLocale& locale = {});
};
BOOST_DESCRIBE_STRUCT(CreditBalance::Allowance, (), (status, todayRemainingAtoms, todayLimitAtoms, resetsAt))
BOOST_DESCRIBE_STRUCT(CreditBalance, (), (balanceAtoms, dailyFreeCredits))

/// An entry in the credit history: credits that were received or spent.
struct CreditEntry {
    QUuid id;
    QString type;
    qint64 amountAtoms = 0;
    QString createdAt;
    std::optional<QString> referenceId;
    /// Can be any JSON value. If it is an object, "feature" says what the credits were spent on.
    std::optional<QJsonValue> metadata;

    /// Returns the amount with its sign.
    QString amount() const;
    QString title() const;
    /// Returns the id of the chat in lower case, or nothing if the credits weren't spent in a chat.
    std::optional<QString> chatID() const;
    QString feature() const;
};
BOOST_DESCRIBE_STRUCT(CreditEntry, (), (id, type, amountAtoms, createdAt, referenceId, metadata))

/// The loaded part of the credit history, with the newest entries first.
struct CreditHistory {
    struct Page {
        std::vector<CreditEntry> transactions;
        bool hasMore = false;
    };

    std::vector<CreditEntry> entries;
    qint64 offset = 0;
    bool hasMore = true;

    void append(const Page& page);
};
BOOST_DESCRIBE_STRUCT(CreditHistory::Page, (), (transactions, hasMore))
