#include "ClearHistory.h"

#include "ChatDetails.h"
#include "HistoryPage.h"
#include "NetworkError.h"

#include <algorithm>

ClearHistory::ClearHistory(const ChatDetails& details, const QString& chat, const QString& account)
    : chat(chat)
    , account(account)
    , membership(details.historyMembershipId.value_or(QString()))
    , through(details.latestSequenceId.value_or(0)) {
    const auto isAccount = [&](const ChatDetails::Member& member) { return member.userId == account; };
    const bool isMember = details.members && std::ranges::any_of(*details.members, isAccount);
    // The service omits this field for chats that were never cleared.
    const auto cleared = details.historyClearedSeq.value_or(0);
    if (details.id != chat || !isMember || membership.isEmpty() || !details.latestSequenceId || cleared < 0 ||
        cleared > through)
        throw NetworkError(NetworkError::Kind::unavailable);
}

APIRequest ClearHistory::request() const {
    return APIRequest("/conversations/" + pathSegment(chat) + "/history/clear", HTTPMethod::post)
        .json({{"history_membership_id", membership}, {"through_sequence_id", through}});
}

HistoryPage ClearHistory::confirmed(const Receipt& receipt) const {
    if (receipt.conversationId != chat || receipt.historyMembershipId != membership ||
        receipt.historyClearedSeq < through)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return {.historyClearedSeq = receipt.historyClearedSeq, .historyMembershipId = membership};
}
