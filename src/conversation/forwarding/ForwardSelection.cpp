#include "ForwardSelection.h"

#include "MessageRules.h"
#include "NetworkError.h"

#include <QJsonArray>
#include <algorithm>

ForwardSelection::ForwardSelection(std::vector<SharedMessage> chosen)
    : messages(std::move(chosen)) {
    std::ranges::stable_sort(messages, {}, [](const SharedMessage& message) { return message->sequenceId; });
}

APIRequest ForwardSelection::combinedRequest(const QSet<QString>& targets) const {
    const bool fits = messages.size() >= 2 && messages.size() <= maxCombined && !targets.isEmpty() &&
                      targets.size() <= maxTargets;
    const auto goesAlong = [this](const SharedMessage& message) {
        return message->conversationId == messages.front()->conversationId && canForward(*message);
    };
    if (!fits || !std::ranges::all_of(messages, goesAlong))
        throw NetworkError(NetworkError::Kind::invalidResponse);

    QJsonArray ids;
    for (const auto& message : messages)
        ids.append(message->messageId);
    QStringList chats(targets.begin(), targets.end());
    chats.sort();
    const auto conversation = pathSegment(messages.front()->conversationId);
    return APIRequest("/conversations/" + conversation + "/messages/combine-forward", HTTPMethod::post)
        .json({{"request_id", id.toString(QUuid::WithoutBraces).toUpper()},
               {"message_ids", ids},
               {"target_conversation_ids", QJsonArray::fromStringList(chats)}});
}
