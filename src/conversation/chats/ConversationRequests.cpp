#include "ConversationRequests.h"

#include "Chat.h"
#include "Files.h"
#include "Json.h"
#include "MessageToSend.h"
#include "NetworkError.h"
#include "ServiceText.h"
#include "SharedPart.h"
#include "Translated.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QMimeDatabase>
#include <algorithm>

namespace {

QString conversationPath(const QString& conversationId) {
    return "/conversations/" + pathSegment(conversationId);
}

/// In megabytes.
int largestUpload(const QString& kind) {
    if (kind == u"image")
        return 10;
    if (kind == u"video")
        return 100;
    return kind == u"audio" ? 25 : 256;
}

QString uploadKind(const QMimeType& type) {
    const auto family = type.name().section('/', 0, 0);
    return family == u"image" || family == u"video" || family == u"audio" ? family : "file";
}

QString uuidText(const QUuid& id) {
    return id.toString(QUuid::WithoutBraces);
}

std::vector<QJsonObject> messageParts(const Chat& chat, const MessageToSend& message) {
    if (message.stickerId)
        return {{{"type", "image"}, {"sticker_id", uuidText(*message.stickerId).toUpper()}}};
    if (message.copy)
        return forwarded(
            *message.copy,
            {.text = message.text, .images = message.inlineParts, .group = chat.type == u"group"});
    auto parts = message.inlineParts;
    if (!message.text.isEmpty())
        parts.insert(parts.begin(), QJsonObject{{"type", "text"}, {"text", message.text}});
    return parts;
}

QJsonObject messageContent(const Chat& chat, const MessageToSend& message) {
    QJsonArray parts;
    for (const auto& part : messageParts(chat, message))
        parts.append(part);
    auto kind = message.asFile ? QStringLiteral("file")
                : message.file ? message.file->kind()
                               : QStringLiteral("text");
    if (message.file)
        parts.append(message.file->part(kind));
    // The service expects images as parts of a text message.
    QJsonObject content{{"content_type", kind == u"image" ? "text" : kind}, {"parts", parts}};
    if (message.linkPreview)
        if (const auto preview = message.linkPreview->payload(message.text))
            content.insert("link_preview", *preview);
    return content;
}

QJsonArray mentionsOf(QStringList users) {
    std::ranges::sort(users, textBefore);
    users.removeDuplicates();
    QJsonArray mentions;
    for (const auto& user : users)
        mentions.append(QJsonObject{{"user_id", user}});
    return mentions;
}

} // namespace

namespace ConversationRequests {

APIRequest inbox(const std::optional<QString>& cursor) {
    Parameters query{{"folder", "inbox"}, {"limit", "50"}};
    if (cursor)
        query["cursor"] = *cursor;
    return {"/conversations/inbox", HTTPMethod::get, query};
}

APIRequest history(const QString& conversationId, const std::optional<QString>& before, int limit) {
    Parameters query{{"limit", QString::number(limit)}};
    if (before)
        query["before_seq"] = *before;
    return {conversationPath(conversationId) + "/messages", HTTPMethod::get, query};
}

APIRequest group(const QStringList& members, const QString& title, const QString& requestID) {
    QJsonObject body{
        {"type", "group"}, {"request_id", requestID}, {"member_ids", QJsonArray::fromStringList(members)}};
    if (const auto name = title.trimmed(); !name.isEmpty()) {
        body.insert("name", name);
        body.insert("name_is_custom", true);
    }
    return APIRequest("/conversations", HTTPMethod::post).json(body);
}

FileType validateUpload(const QString& file, bool asFile) {
    const auto type = QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension);
    const auto kind = asFile ? QStringLiteral("file") : uploadKind(type);
    const QFileInfo info(file);
    if (!info.exists())
        throw FileFailure(file, ENOENT);
    if (!info.isFile())
        throw NetworkError::serverError(translated("Choose a file."));
    const auto limit = largestUpload(kind);
    if (info.size() > limit * 1'048'576LL)
        throw NetworkError::serverError(translated("Choose a %1 under %2 MB.").arg(kind).arg(limit));
    return {type, kind};
}

APIRequest upload(const QString& file, const QString& conversationId,
                  const std::optional<QString>& fileContentType,
                  std::function<void(qint64, qint64)> progress) {
    const auto [type, kind] = validateUpload(file, fileContentType.has_value());
    return APIRequest("/media/" + kind, HTTPMethod::post, Parameters{{"conversation_id", conversationId}})
        .uploading(file, fileContentType.value_or(type.name()), std::move(progress));
}

SendRequest send(const Chat& chat, const MessageToSend& message) {
    const auto content = messageContent(chat, message);
    const auto path = conversationPath(chat.conversationId) + "/messages";
    QJsonObject body{{"request_id", message.requestId}, {"content", content}};
    if (message.copy) {
        body.insert("metadata", QJsonObject{{"forwarded", true}});
        return {APIRequest(path, HTTPMethod::post).json(body)};
    }

    if (message.quotedPost)
        body.insert("quote", QJsonObject{{"kind", "post"}, {"id", uuidText(*message.quotedPost)}});
    if (message.parentId)
        body.insert("parent_id", *message.parentId);
    if (chat.type == u"group" && !message.mentions.isEmpty())
        body.insert("mentions", mentionsOf(message.mentions));

    if (!chat.assistantId || chat.type != u"direct" || content["content_type"] != "text")
        return {APIRequest(path, HTTPMethod::post).json(body)};
    body.insert("assistant_id", *chat.assistantId);
    body.insert("mode", "personal");
    return {APIRequest("/vyn" + conversationPath(chat.conversationId) + "/chat", HTTPMethod::post).json(body),
            true};
}

} // namespace ConversationRequests
