#include "MessageAction.h"

#include "ChatMessage.h"

APIRequest MessageAction::request(const ChatMessage& message, const QString& account) const {
    const auto path = "/conversations/" + pathSegment(message.conversationId) + "/messages/" +
                      pathSegment(message.messageId);
    switch (kind) {
    case Kind::react:
        if (message.hasReaction(value, account))
            return {path + "/reactions", HTTPMethod::delete_, Parameters{{"emoji", value}}};
        return APIRequest(path + "/reactions", HTTPMethod::post).json({{"emoji", value}});
    case Kind::forward:
        return APIRequest(path + "/forward", HTTPMethod::post).json({{"target_conversation_id", value}});
    case Kind::delete_:
        return {path, HTTPMethod::delete_};
    case Kind::recall:
        return {path + "/recall", HTTPMethod::post};
    }
    Q_UNREACHABLE();
}
