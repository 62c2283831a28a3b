#include "HistoryQuery.h"

#include "APIRequest.h"
#include "Chat.h"
#include "FoldedText.h"
#include "MessageContent.h"

#include <QRegularExpression>
#include <algorithm>

QStringList HistoryQuery::words() const {
    static const QRegularExpression space(QStringLiteral("\\s+"),
                                          QRegularExpression::UseUnicodePropertiesOption);
    return term().split(space, Qt::SkipEmptyParts);
}

bool HistoryQuery::titleMatch(const Chat& chat) const {
    const auto wanted = foldedForSearch(term());
    return !wanted.isEmpty() && chat.visible() && foldedForSearch(chat.title).contains(wanted);
}

std::optional<APIRequest> HistoryQuery::request(const std::optional<QString>& conversation,
                                                const std::optional<QString>& before) const {
    if (term().isEmpty())
        return std::nullopt;
    Parameters parameters{{"q", term()}, {"limit", "50"}};
    const auto add = [&](const QString& name, const std::optional<QString>& value) {
        if (value)
            parameters[name] = *value;
    };
    add("conversation_id", conversation);
    if (kind != Kind::all)
        parameters["content_type"] = textOf(kind);
    if (filters.sender)
        parameters["sender_id"] = filters.sender->id;
    add("after", filters.after());
    add("before", before ? before : filters.before());
    return APIRequest("/messages/search", HTTPMethod::get, std::move(parameters));
}

bool HistoryQuery::includes(Kind kind, const MessageContent& content) {
    const auto name = textOf(kind);
    if (kind == Kind::all || content.contentType.value_or("text") == name)
        return true;
    return std::ranges::any_of(content.attachments(), [&](const MessagePart& part) {
        return part.type == name || (kind == Kind::image && part.type == u"image_content");
    });
}
