#pragma once

#include <QJsonObject>
#include <optional>

/// Returns nothing unless the value is a whole number.
std::optional<qint64> wholeNumber(const QJsonValue& value);

/// An event of the realtime channel, with the fields that are needed to route it. The feature that handles
/// the event reads the rest.
struct ChatEvent {
    /// Never throws: fields that can't be read are absent. Without an envelope, the event has only a type.
    explicit ChatEvent(const QString& type, const QJsonObject& envelope = {});

    QString type;
    /// The id of the conversation.
    std::optional<QString> conversation;
    std::optional<QString> user;
    std::optional<QString> message;
    std::optional<qint64> historyClearedSeq;
    /// The data of the event.
    QJsonObject payload;
    /// The message in `payload`, or `payload` itself if the event isn't about a message.
    QJsonObject body;
    /// The whole frame, as received.
    QJsonObject envelope;

    /// The content type of the message; absent for other events.
    std::optional<QString> contentType() const;
};
