#pragma once

#include "InboxFocus.h"
#include "ReadingPosition.h"

#include <QPointer>

class ChatStore;
class Conversation;
class TranscriptState;

/// The places that the main window has shown, for going back to them and forward again. Windows with a single
/// chat take no part.
class ChatVisits : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat store.")
    DERIVED(bool, canGoBack)
    DERIVED(bool, canGoForward)
    /// Counts the returns to another place in the chat that is already open: it has to be shown anew.
    DERIVED(int, revision)

public:
    enum class Direction { back, forward };

    explicit ChatVisits(MacSession session);

    /// The main window is about to leave its place.
    void record();
    /// False when there is no place to go to any longer, or the user has gone elsewhere meanwhile.
    Task<bool> move(Direction direction);
    /// What the main window shows from now on.
    void attach(const TranscriptState& transcript);

private:
    struct Place {
        QString room;
        /// They tell whether the history is still the one that was seen.
        std::optional<QString> membership;
        qint64 cleared = 0;
        std::optional<ReadingPosition> position;
        InboxFilter filter = InboxFilter::all;
        bool operator==(const Place&) const = default;
    };
    using Places = std::vector<Place>;

    std::optional<Place> current() const;
    std::optional<ReadingPosition> position(const Conversation& active) const;
    bool isValid(const Place& place, const std::optional<Chat>& chat) const;
    void restore(const Place& place, const Chat& chat);

    ChatStore& chats;
    /// The last one is the next to go to.
    QProperty<Places> past;
    QProperty<Places> future;
    QPointer<const TranscriptState> transcript;
    bool moving = false;
};
