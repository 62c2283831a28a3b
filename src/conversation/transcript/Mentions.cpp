#include "Mentions.h"

#include "ChatHistory.h"
#include "ChatJumps.h"
#include "ChatStore.h"
#include "ChatVisits.h"
#include "Inbox.h"
#include "NetworkError.h"
#include "UserInput.h"

Task<> Mentions::open(Chat row) {
    const UserAction userAction;
    const auto loaded = co_await MentionTrail::load(row, session);
    checkCancelled();
    if (!userAction.isLatest())
        co_return;
    auto& chats = session.get<ChatStore>();
    const auto now = chats.inbox.row(row.conversationId).value_or(row);
    const auto known = chats.retainedConversation(row.conversationId);
    if (now.historyMembershipId != row.historyMembershipId ||
        chats.inbox.hidden.contains(row.conversationId) || (known && known->accessDenied))
        throw NetworkError(NetworkError::Kind::unavailable);

    const auto cleared = std::max({row.historyClearedSeq.value_or(0), now.historyClearedSeq.value_or(0),
                                   known ? known->history.loaded().cleared : 0});
    const bool goesOn = known && known->chat.value().historyMembershipId == now.historyMembershipId;
    const auto trail =
        loaded.resuming(goesOn ? known->get<ChatJumps>().mentionTrail.value() : MentionTrail(), cleared);
    if (trail.targets.empty())
        throw NetworkError(NetworkError::Kind::unavailable);

    chats.read_visits()->record();
    chats.select(now, {.remembering = false});
    auto& jumps = chats.active->get<ChatJumps>();
    jumps.mentionTrail = trail;
    jumps.pendingMainJump = trail.targets.front().id;
}

#include "moc_Mentions.cpp"
