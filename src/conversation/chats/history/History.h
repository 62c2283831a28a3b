#pragma once

#include "HistoryPage.h"

#include <unordered_map>

struct Chat;

/// A newer copy of a held message. It keeps the answer to a card that the service still reports as open.
SharedMessage keepingAnswer(const ChatMessage& held, SharedMessage fresh);

/// The merged history of one chat, as far as it has been loaded.
struct History {
    /// By sequence id, oldest first; each id once, none deleted or cleared.
    std::vector<SharedMessage> messages;
    /// Messages that call lines refer to and that are not loaded, by id.
    std::map<QString, SharedMessage> callSources;
    /// Where the next older page begins; none when nothing older is known.
    std::optional<QString> cursor;
    /// The user's stay in the chat that the messages belong to. Another one means another history.
    std::optional<QString> membership;
    /// The user cleared the chat through this sequence id.
    qint64 cleared = 0;

    bool operator==(const History&) const = default;

    /// Merges a page: an older one, or the newest, which replaces what it covers.
    void apply(const HistoryPage& page, const QString& conversation, bool older);

    /// The rows that the transcript shows.
    std::vector<SharedMessage> transcript() const;
    /// The page that stands for a chat cleared through a sequence id.
    HistoryPage clearPage(qint64 through) const;
    /// From where older pages must still be fetched to join a fresh newest page to what is held; with
    /// `recheck` until all that is held has been seen again.
    std::optional<QString> continuation(const HistoryPage& page, bool recheck) const;
    bool changedMembership(const std::optional<QString>& id) const;
    /// What is written to the local index.
    HistoryPage recent() const;
    /// An older page is needed before the anchor, or the first unread message, can be shown.
    bool needsEarlierPage(const Chat& chat, const std::optional<QString>& anchor) const;
    /// Where the unread marker stands, given where it stands now and the last message that was seen.
    std::optional<QString> unreadMarker(const std::optional<QString>& keeping, const QString& after,
                                        const QString& account) const;
    /// The first unread message.
    std::optional<QString> unreadStart(const Chat& chat, const QString& account) const;

    /// The live voice session that each message belongs to.
    std::map<QString, QString> callSessions() const;
    const ChatMessage* message(const QString& id) const;
};
