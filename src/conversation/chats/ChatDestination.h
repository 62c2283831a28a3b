#pragma once

#include "Observed.h"
#include "Session.h"

/// The chat that something outside of the main window wants it to show: a notification, a reminder or another
/// window.
class ChatDestination : public SessionPart {
    Q_OBJECT
public:
    struct Place {
        QString conversation;
        /// The message to scroll to; absent for the newest one.
        std::optional<QString> message;
        /// Show the requests to join the group, instead of a message.
        bool joinRequests = false;

        bool operator==(const Place&) const = default;
    };

    using SessionPart::SessionPart;

    /// Brings the main window to the front and shows the chat as soon as possible.
    void open(const QString& conversation, const std::optional<QString>& message = {});

    /// Like `open`, but shows the requests to join the group.
    void openJoinRequests(const QString& conversation);

    /// Like `open`, but without a message. Returns whether the main window shows the chat in the end.
    Task<bool> show(QString conversation);

    /// Absent once the main window has shown the chat.
    ObservedValue<std::optional<Place>> place;

private:
    void go(const Place& next);
};
