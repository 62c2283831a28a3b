#pragma once

#include "Json.h"

#include <QUuid>

// Amounts are counted in hundredths of a credit.

struct CreditBalance {
    /// What is free each day.
    struct Allowance {
        std::optional<QString> status;
        qint64 todayRemainingAtoms = 0;
        qint64 todayLimitAtoms = 0;
        std::optional<QString> resetsAt;
    };

    qint64 balanceAtoms = 0;
    std::optional<Allowance> dailyFreeCredits;

    /// In credits, with no more digits than needed.
    static QString format(qint64 atoms, const QLocale& locale = {});
};
BOOST_DESCRIBE_STRUCT(CreditBalance::Allowance, (), (status, todayRemainingAtoms, todayLimitAtoms, resetsAt))
BOOST_DESCRIBE_STRUCT(CreditBalance, (), (balanceAtoms, dailyFreeCredits))

/// Credits that came or went.
struct CreditEntry {
    QUuid id;
    QString type;
    qint64 amountAtoms = 0;
    QString createdAt;
    std::optional<QString> referenceId;
    /// Of any form. Its "feature" tells what credits were spent on.
    std::optional<QJsonValue> metadata;

    /// With its sign.
    QString amount() const;
    QString title() const;
    /// In lower case. None for what was not spent in a chat.
    std::optional<QString> chatID() const;
    QString feature() const;
};
BOOST_DESCRIBE_STRUCT(CreditEntry, (), (id, type, amountAtoms, createdAt, referenceId, metadata))

/// The newest entries so far.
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
