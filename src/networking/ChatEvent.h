#pragma once

#include <QJsonObject>
#include <optional>

/// None for anything but a whole number.
std::optional<qint64> wholeNumber(const QJsonValue& value);

/// One event of the realtime channel, with what the program routes on lifted out of it. What else it says is
/// read by the feature that it is meant for.
struct ChatEvent {
    /// Never fails: what can't be read is absent. An empty envelope makes a bare event of that type.
    explicit ChatEvent(const QString& type, const QJsonObject& envelope = {});

    QString type;
    /// A conversation's id.
    std::optional<QString> room;
    std::optional<QString> user;
    std::optional<QString> message;
    std::optional<qint64> historyClearedSeq;
    /// All that the event says.
    QJsonObject payload;
    /// Of that, the message that it is about; the same where it is about none.
    QJsonObject body;
    /// As it came.
    QJsonObject envelope;

    /// The kind of the message; none for other events.
    std::optional<QString> contentType() const;
};
