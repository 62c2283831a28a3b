#pragma once

#include "Json.h"
#include "MessageFilters.h"

#include <QStringList>

struct APIRequest;
struct Chat;
struct MessageContent;

/// A search for messages: text, kind, sender and dates.
struct HistoryQuery {
    enum class Kind { all, text, image, video, voice, file };

    /// The text as typed.
    QString text;
    Kind kind = Kind::all;
    MessageFilters filters;

    bool operator==(const HistoryQuery&) const = default;

    /// The text to search for; empty if there is nothing to search for.
    QString term() const { return text.trimmed(); }
    /// The words that a message has to contain, all of them.
    QStringList words() const;
    /// Whether the search finds the chat by its name.
    bool titleMatch(const Chat& chat) const;
    /// Requests a page of results from the service, starting at a cursor. Returns nothing if there is nothing
    /// to search for.
    std::optional<APIRequest> request(const std::optional<QString>& conversation,
                                      const std::optional<QString>& before) const;

    static bool includes(Kind kind, const MessageContent& content);
};
BOOST_DESCRIBE_ENUM(HistoryQuery::Kind, all, text, image, video, voice, file)
template <>
inline constexpr auto jsonNames<HistoryQuery::Kind> = std::to_array<JsonName>({{"all", ""}});
