#include "AppFeedback.h"

#include "LostReply.h"
#include "NetworkError.h"

APIRequest AppFeedback::request() const {
    if (text.trimmed().isEmpty())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    QJsonObject context{{"source", "macos"}};
    if (const auto version = QCoreApplication::applicationVersion(); !version.isEmpty())
        context["client_version"] = version;
    QJsonObject body{{"message", text.trimmed()},
                     {"category", category == Category::feature ? "feature" : "general"},
                     {"context", context}};
    if (chat && message) {
        body["conversation_id"] = *chat;
        body["message_id"] = *message;
    }
    auto request = APIRequest("/settings/feedback", HTTPMethod::post).json(body);
    if (chat && !message)
        request.headers->insert_or_assign("X-Vyn-Source-Conversation", *chat);
    return request;
}

Task<> AppFeedback::send(APIRequest request, Session session) {
    const auto unconfirmed =
        NetworkError::serverError(tr("Delivery unconfirmed. Check before sending again."));
    try {
        co_await session.perform(std::move(request));
    } catch (const Interrupted&) {
        throw unconfirmed;
    } catch (const std::exception& failure) {
        if (isOutage(failure))
            throw unconfirmed;
        throw;
    }
}
