#pragma once

#include "APIRequest.h"

#include <boost/describe.hpp>

struct ChatDetails;
struct HistoryPage;

/// Hides the messages of a chat up to now, for one account only.
class ClearHistory {
public:
    struct Receipt {
        QString conversationId;
        QString historyMembershipId;
        qint64 historyClearedSeq;
        bool operator==(const Receipt&) const = default;
    };

    /// Throws `NetworkError` when the details don't show this account as a member of this chat.
    ClearHistory(const ChatDetails& details, const QString& chat, const QString& account);

    APIRequest request() const;
    /// Returns the page to apply to the chat's history. Throws if the receipt doesn't match the request.
    HistoryPage confirmed(const Receipt& receipt) const;

    QString chat;
    QString account;
    QString membership;
    /// The last sequence id to clear.
    qint64 through = 0;
};
BOOST_DESCRIBE_STRUCT(ClearHistory::Receipt, (), (conversationId, historyMembershipId, historyClearedSeq))
