#pragma once

#include <QDateTime>
#include <QString>
#include <boost/describe.hpp>
#include <optional>

struct ChatMessage;

/// A nudge to one other member of the chat.
struct Tickle {
    QString targetDisplayName;
    bool targetIsVyn = false;
    std::optional<QString> tickleText;
    bool operator==(const Tickle&) const = default;
};
BOOST_DESCRIBE_STRUCT(Tickle, (), (targetDisplayName, targetIsVyn, tickleText))

std::optional<QString> tickleRecipient(const ChatMessage& message);
/// Returns the line that this user reads, for example "Maya tickled you".
QString tickleLine(const ChatMessage& message, const QString& reader);
bool canRecallTickle(const ChatMessage& message, const QString& account, const QDateTime& now);
