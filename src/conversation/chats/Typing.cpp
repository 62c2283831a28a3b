#include "Typing.h"

#include "ChatHistory.h"

namespace {

constexpr int typingSeconds = 10;
constexpr int lateSignalMilliseconds = 2000;

} // namespace

Typing::Typing(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation.history, &ChatHistory::received, this, &Typing::received);
    connect(&conversation, &Conversation::historyReset, this, [this](Conversation::Reset reason) {
        if (reason == Conversation::Reset::lost)
            clear();
    });
}

QString Typing::keyOf(const QString& user) const {
    return conversation.isDirect() ? conversation.id() : user;
}

void Typing::set(const QString& user, bool active, const QDateTime& now) {
    if (user == conversation.accountID())
        return;
    const auto key = keyOf(user);
    auto changed = people.value();
    if (active) {
        // The typing signal was sent before the reply, but arrived after it.
        const auto reply = recentVynReplies.find(key);
        if (reply != recentVynReplies.end() && reply->second.msecsTo(now) < lateSignalMilliseconds)
            return;
        changed[key] = now.addSecs(typingSeconds);
    } else {
        changed.erase(key);
    }
    people = changed;
}

void Typing::clear() {
    people = std::map<QString, QDateTime>();
}

void Typing::expire(const QDateTime& at) {
    auto left = people.value();
    std::erase_if(left, [&](const auto& entry) { return entry.second <= at; });
    people = left;
}

void Typing::received(const ChatMessage& message, const QDateTime& now, bool opening) {
    if (message.content.contentType == u"tickle" || message.content.contentType == u"activity" ||
        (!message.supported() && !message.content.decision))
        return;
    if (message.isOwn(conversation.accountID())) {
        recentVynReplies.clear();
        return;
    }
    // The messages that are shown when a chat opens may be old.
    if (opening && people.value().empty())
        return;
    const auto key = keyOf(message.author.user.id);
    auto left = people.value();
    left.erase(key);
    people = left;
    if (message.isVyn())
        recentVynReplies[key] = now;
}
