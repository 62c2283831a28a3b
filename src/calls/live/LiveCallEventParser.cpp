#include "LiveCallEventParser.h"

std::optional<LiveCallEvent> LiveCallEventParser::append(const QString& line) {
    if (!line.isEmpty()) {
        // A line that begins with a colon is a comment.
        if (const auto colon = line.indexOf(':'); colon > 0)
            read(line.first(colon), line.sliced(colon + (line.sliced(colon + 1).startsWith(' ') ? 2 : 1)));
        return std::nullopt;
    }
    const auto name = std::exchange(type, {});
    const auto lines = std::exchange(data, {});
    const bool isMeant = name.isEmpty() || name == u"message" || name == u"update";
    if (!isMeant || id.isEmpty() || lines.isEmpty())
        return std::nullopt;
    auto event = parseJson(lines.join('\n').toUtf8()).toObject();
    event["id"] = id;
    return fromJson<LiveCallEvent>(event, Keys::snakeCase);
}

void LiveCallEventParser::read(const QString& field, const QString& value) {
    if (field == u"id")
        id = value;
    else if (field == u"event")
        type = value;
    else if (field == u"data")
        data.append(value);
}
