#pragma once

#include "Observed.h"
#include "Session.h"

/// The chat that the main window shall show next, asked for from outside of it: by a notification, a reminder
/// or another window.
class ChatDestination : public SessionPart {
    Q_OBJECT
public:
    struct Place {
        QString room;
        /// Which of its messages; none for the newest one.
        std::optional<QString> message;

        bool operator==(const Place&) const = default;
    };

    using SessionPart::SessionPart;

    /// The main window comes to the front, and shows the chat as soon as it can.
    void open(const QString& room, const std::optional<QString>& message = {});

    /// The same without a message. True once the main window shows the chat.
    Task<bool> show(QString room);

    /// None once the main window has followed.
    QProperty<std::optional<Place>> place;
};
