#pragma once

#include "APIRequest.h"
#include "Http.h"
#include "Task.h"

#include <QMimeType>
#include <algorithm>

struct Chat;
struct MessageToSend;

/// A request that sends a message.
struct SendRequest : APIRequest {
    /// An agent should answer the message. If the agent can't be reached, the service may still have stored
    /// the message.
    bool asksAgent = false;
};

namespace ConversationRequests {

APIRequest inbox(const std::optional<QString>& cursor = std::nullopt);
APIRequest history(const QString& conversationId, const std::optional<QString>& before, int limit);
/// Calls `request` with the number of messages to load, and again with fewer if the response is too large.
/// Otherwise, a few very long messages would prevent the others from being loaded.
template <std::invocable<int> Request>
std::invoke_result_t<Request, int> loadWithinSizeLimit(int limit, Request request) {
    for (;; limit = std::max(1, limit / 10)) {
        try {
            co_return co_await request(limit);
        } catch (const TransportFailure& failure) {
            if (failure.reason != TransportFailure::Reason::tooLarge || limit == 1)
                throw;
        }
    }
}
SendRequest send(const Chat& chat, const MessageToSend& message);
APIRequest group(const QStringList& members, const QString& title, const QString& requestID);

struct FileType {
    QMimeType type;
    /// "image", "video", "audio" or "file".
    QString kind;
};
/// Throws an error message for the user if the file can't be sent.
FileType validateUpload(const QString& file, bool asFile);
/// Uploads an attachment for a chat; the response is an `UploadedFile`. If `fileContentType` is given, it is
/// sent as a plain file. Call this in a background thread.
APIRequest upload(const QString& file, const QString& conversationId,
                  const std::optional<QString>& fileContentType = std::nullopt,
                  std::function<void(qint64 sent, qint64 total)> progress = {});

} // namespace ConversationRequests
