#include "HistoryQuery.h"

#include "MessageContent.h"

#include <algorithm>

bool HistoryQuery::includes(Kind kind, const MessageContent& content) {
    const auto name = textOf(kind);
    if (kind == Kind::all || content.contentType.value_or("text") == name)
        return true;
    return std::ranges::any_of(content.attachments(), [&](const MessagePart& part) {
        return part.type == name || (kind == Kind::image && part.type == u"image_content");
    });
}
