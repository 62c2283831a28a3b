#pragma once

#include "Json.h"
#include "MessageFilters.h"

struct MessageContent;

/// A search for messages, as the user has put it together.
struct HistoryQuery {
    enum class Kind { all, text, image, video, voice, file };

    /// As typed.
    QString text;
    Kind kind = Kind::all;
    MessageFilters filters;

    bool operator==(const HistoryQuery&) const = default;

    static bool includes(Kind kind, const MessageContent& content);
};
BOOST_DESCRIBE_ENUM(HistoryQuery::Kind, all, text, image, video, voice, file)
template <>
inline constexpr auto jsonNames<HistoryQuery::Kind> = std::to_array<JsonName>({{"all", ""}});
