#pragma once

#include "Json.h"
#include "MessageFilters.h"

#include <QStringList>

struct APIRequest;
struct Chat;
struct MessageContent;

/// A search for messages, as the user has put it together.
struct HistoryQuery {
    enum class Kind { all, text, image, video, voice, file };

    /// As typed.
    QString text;
    Kind kind = Kind::all;
    MessageFilters filters;

    bool operator==(const HistoryQuery&) const = default;

    /// What is searched for; empty for no search.
    QString term() const { return text.trimmed(); }
    /// A message has to contain them all.
    QStringList words() const;
    /// Whether the chat is found by its name.
    bool titleMatch(const Chat& chat) const;
    /// One page of the service's answer, from a cursor on; none where nothing is searched for.
    std::optional<APIRequest> request(const std::optional<QString>& room,
                                      const std::optional<QString>& before) const;

    static bool includes(Kind kind, const MessageContent& content);
};
BOOST_DESCRIBE_ENUM(HistoryQuery::Kind, all, text, image, video, voice, file)
template <>
inline constexpr auto jsonNames<HistoryQuery::Kind> = std::to_array<JsonName>({{"all", ""}});
