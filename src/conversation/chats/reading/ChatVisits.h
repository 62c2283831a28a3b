#pragma once

#include "InboxFocus.h"
#include "QueryEditor.h"
#include "ReadingPosition.h"

class ChatStore;
class Conversation;

/// The places that the main window has shown, for going back to them and forward again, and what it searches
/// for now. Windows with a single chat take no part.
class ChatVisits : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat store.")
    DERIVED(bool, canGoBack)
    DERIVED(bool, canGoForward)
    /// Counts the returns to another place in the chat that is already open: it has to be shown anew.
    DERIVED(int, revision)
    /// The search of the sidebar.
    Q_PROPERTY(QueryEditor* search READ read_search CONSTANT)
    /// It lists every message instead of an overview.
    OBSERVED(bool, expanded)

public:
    enum class Direction { back, forward };

    explicit ChatVisits(Session session);

    QueryEditor search;
    QueryEditor* read_search() { return &search; }
    void clearSearch();
    /// The overview of what is found by the same text.
    Q_INVOKABLE void showOverview();

    /// The main window is about to leave its place, with what the open chat is searched for.
    void record(const std::optional<SearchPlace>& inChat = std::nullopt);
    /// False when there is no place to go to any longer, or the user has gone elsewhere meanwhile.
    Task<bool> move(Direction direction, std::optional<SearchPlace> inChat = std::nullopt);
    /// What the chat was searched for in the place that the window has gone back to. Asked for once.
    std::optional<SearchPlace> takeSearch(const QString& room);
    /// Opens a chat that was found, at the message if there is one.
    void openSearchResult(const Chat& chat, const QString& message);

Q_SIGNALS:
    /// Whoever shows the open chat in the main window notes where the user reads.
    void leaving();

private:
    struct Place {
        /// The contacts were shown.
        bool people = false;
        /// None when no chat was open.
        std::optional<QString> room;
        /// They tell whether the history is still the one that was seen.
        std::optional<QString> membership;
        qint64 cleared = 0;
        std::optional<ReadingPosition> position;
        SearchPlace search;
        bool expanded = false;
        InboxFilter filter = InboxFilter::all;
        std::optional<SearchPlace> inChat;
        bool operator==(const Place&) const = default;
    };
    using Places = std::vector<Place>;

    std::optional<Place> current(const std::optional<SearchPlace>& inChat);
    std::optional<QString> openRoom() const;
    bool isValid(const Place& place, const std::optional<Chat>& chat) const;
    void restore(const Place& place, const std::optional<Chat>& chat);

    ChatStore& chats;
    /// The last one is the next to go to.
    QProperty<Places> past;
    QProperty<Places> future;
    /// By the chat that it belongs to.
    std::optional<std::pair<QString, SearchPlace>> restoredSearch;
    bool moving = false;
};
