#include "MentionTrail.h"

#include "Chat.h"
#include "ConversationRequests.h"
#include "HistoryPage.h"
#include "NetworkError.h"

#include <QCoreApplication>
#include <algorithm>
#include <limits>

namespace {

constexpr int pageSize = 100;

bool mentions(const ChatMessage& message, const QString& account) {
    return message.visible() && !message.recalled() && message.content.contentType != u"tickle" &&
           message.author.user.id != account && message.mentions &&
           std::ranges::find(*message.mentions, account, &ChatMessage::Mention::userId) !=
               message.mentions->end();
}

/// Searches a chat's history backwards for mentions, until it has passed the unread messages.
class MentionSearch {
public:
    MentionSearch(const Chat& chat, QString account)
        : conversation(chat.conversationId)
        , account(std::move(account))
        , unreadAfter(chat.unreadCount > 0 ? chat.unreadAfterSeq : std::nullopt)
        , cleared(chat.historyClearedSeq.value_or(0))
        , membership(chat.historyMembershipId) {}

    /// The cursor of the next page; absent for the newest page.
    std::optional<QString> before;

    /// Adds a page, and returns whether older pages have to be searched, too.
    bool goesOnAfter(const HistoryPage& page) {
        if (membership && page.historyMembershipId != membership)
            throw NetworkError(NetworkError::Kind::unavailable);
        membership = page.historyMembershipId;
        cleared = std::max(cleared, page.historyClearedSeq.value_or(0));
        for (const auto& message : page.messages)
            if (message->conversationId == conversation && mentions(*message, account))
                found[message->messageId] = message->sequenceId;
        std::erase_if(found, [&](const auto& mention) { return mention.second <= cleared; });

        bool isNumber = false;
        const auto next = page.cursor.value_or(QString()).toLongLong(&isNumber);
        if (isComplete() || !page.hasMore || !isNumber || next < 1 || next >= reached ||
            cleared >= next - 1 || (unreadAfter && *unreadAfter >= next - 1 && !found.empty()))
            return false;
        reached = next;
        before = page.cursor;
        return true;
    }

    MentionTrail trail() const {
        MentionTrail all;
        for (const auto& [id, sequence] : found)
            all.targets.push_back({id, sequence});
        std::ranges::sort(all.targets, {}, &MentionTrail::Target::sequence);
        if (all.targets.empty())
            throw NetworkError::serverError(
                QCoreApplication::translate("MentionTrail", "The mention is no longer available."));
        if (isComplete())
            return {{all.targets.back()}};
        std::erase_if(all.targets, [&](const auto& target) { return target.sequence <= *unreadAfter; });
        return all;
    }

private:
    /// A mention has been found, and none of them is unread.
    bool isComplete() const {
        return !found.empty() && (!unreadAfter || std::ranges::none_of(found, [&](const auto& mention) {
            return mention.second > *unreadAfter;
        }));
    }

    const QString conversation;
    const QString account;
    const std::optional<qint64> unreadAfter;
    qint64 cleared;
    std::optional<QString> membership;
    qint64 reached = std::numeric_limits<qint64>::max();
    std::map<QString, qint64> found;
};

} // namespace

Task<MentionTrail> MentionTrail::load(Chat chat, Session session) {
    MentionSearch search(chat, session.account.id);
    bool goesOn = true;
    while (goesOn) {
        const auto page = co_await session.read<HistoryPage>(
            ConversationRequests::history(chat.conversationId, search.before, pageSize));
        goesOn = search.goesOnAfter(page);
    }
    co_return search.trail();
}

void MentionTrail::removed(const QString& id) {
    std::erase_if(targets, [&](const Target& target) { return target.id == id; });
}

void MentionTrail::visited(const QString& id) {
    if (!targets.empty() && targets.front().id == id)
        targets.erase(targets.begin());
}

MentionTrail MentionTrail::resuming(const MentionTrail& previous, qint64 clearedThrough) const {
    MentionTrail merged;
    auto floor = clearedThrough;
    for (const auto* part : {&previous.targets, &targets}) {
        std::ranges::copy_if(*part, std::back_inserter(merged.targets),
                             [&](const Target& target) { return target.sequence > floor; });
        if (!merged.targets.empty())
            floor = merged.targets.back().sequence;
    }
    return merged;
}
