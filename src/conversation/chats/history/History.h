#pragma once

#include "HistoryPage.h"

#include <unordered_map>

struct Chat;

/// Returns the newer copy of a message, but keeps the answer to a card that the service still reports as
/// open.
SharedMessage keepingAnswer(const ChatMessage& held, SharedMessage fresh);

/// The loaded history of a chat, merged from several pages.
struct History {
    /// Sorted by sequence id, oldest first, without duplicates, deleted or cleared messages.
    std::vector<SharedMessage> messages;
    /// Messages that belong to voice sessions but aren't loaded, by id.
    std::map<QString, SharedMessage> callSources;
    /// The cursor of the next older page; absent if there are no older messages.
    std::optional<QString> cursor;
    /// Identifies the user's membership. If they leave the chat and join it again, a new history begins.
    std::optional<QString> membership;
    /// The user has cleared the chat up to this sequence id.
    qint64 cleared = 0;

    bool operator==(const History&) const = default;

    /// Merges a page. With `older`, its messages are added; otherwise it is the newest page, and replaces the
    /// messages that it covers.
    void apply(const HistoryPage& page, const QString& conversation, bool older);

    /// The messages that the transcript shows.
    std::vector<SharedMessage> transcript() const;
    /// An empty page for a chat that was cleared up to this sequence id.
    HistoryPage clearPage(qint64 through) const;
    /// The cursor of the next older page that is needed to connect a new page with the loaded messages. With
    /// `recheck`, continues until all of them have been loaded again. Returns nothing when that is done.
    std::optional<QString> continuation(const HistoryPage& page, bool recheck) const;
    bool changedMembership(const std::optional<QString>& id) const;
    /// The part that is saved on the disk.
    HistoryPage recent() const;
    /// Whether older pages have to be loaded before the anchor or the first unread message can be shown.
    bool needsEarlierPage(const Chat& chat, const std::optional<QString>& anchor) const;
    /// The message at which the unread marker is shown. `keeping` is its current position, and `after` the
    /// last message that the user has seen.
    std::optional<QString> unreadMarker(const std::optional<QString>& keeping, const QString& after,
                                        const QString& account) const;
    /// The first unread message.
    std::optional<QString> unreadStart(const Chat& chat, const QString& account) const;

    /// The voice sessions of the messages that belong to one, by message id.
    std::map<QString, QString> callSessions() const;
    const ChatMessage* message(const QString& id) const;
};
