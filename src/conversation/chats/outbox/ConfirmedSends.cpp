#include "ConfirmedSends.h"

#include "Outgoing.h"

#include <algorithm>

void ConfirmedSends::record(const std::vector<SharedMessage>& messages, const QString& account,
                            const std::vector<Outgoing>& pending) {
    if (pending.empty())
        return;
    for (auto message = messages.rbegin(); message != messages.rend(); ++message) {
        const auto id = (*message)->sendID();
        if (!id || !(*message)->isOwn(account))
            continue;
        const auto send =
            std::ranges::find_if(pending, [&](const Outgoing& send) { return send.isSentAs(*id); });
        if (send != pending.end())
            owners.emplace(send->id(), (*message)->messageId);
    }
}

std::optional<QString> ConfirmedSends::request(const ChatMessage& message) const {
    const auto id = owners.empty() ? std::nullopt : message.sendID();
    const auto owner = id ? owners.find(*id) : owners.end();
    return owner != owners.end() && owner->second == message.messageId ? std::optional(owner->first)
                                                                       : std::nullopt;
}
