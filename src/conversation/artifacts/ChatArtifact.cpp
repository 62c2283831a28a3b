#include "ChatArtifact.h"

#include "APIRequest.h"
#include "ArtifactSubmission.h"
#include "Chat.h"
#include "NetworkError.h"

APIRequest ChatArtifact::submission(const ArtifactSubmission& submission, const Chat& chat) const {
    if (conversationId != chat.conversationId)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto conversation = pathSegment(chat.conversationId);
    const auto path = chat.type == u"session" ? "/vyn/conversations/" + conversation + "/chat"
                                              : "/conversations/" + conversation + "/messages";
    return APIRequest(path, HTTPMethod::post)
        .json({{"request_id", submission.requestID},
               {"artifact_action", QJsonObject{{"artifact_id", id.toString(QUuid::WithoutBraces)},
                                               {"revision", revision},
                                               {"action", submission.name},
                                               {"data", submission.data}}}});
}
