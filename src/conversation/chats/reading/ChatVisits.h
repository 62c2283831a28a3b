#pragma once

#include "InboxFocus.h"
#include "QueryEditor.h"
#include "ReadingPosition.h"

class ChatStore;
class Conversation;

/// The history of places in the main window, for its back and forward buttons, and its current search.
/// Windows with a single chat have no history.
class ChatVisits : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the chat store.")
    DERIVED(bool, canGoBack)
    DERIVED(bool, canGoForward)
    /// Incremented when the user goes to another place in the chat that is already open. Its view has to be
    /// created again.
    DERIVED(int, revision)
    /// The search in the sidebar.
    Q_PROPERTY(QueryEditor* search READ read_search CONSTANT)
    /// The sidebar lists all messages that were found, instead of an overview.
    OBSERVED(bool, expanded)

public:
    enum class Direction { back, forward };

    explicit ChatVisits(Session session);

    QueryEditor search;
    QueryEditor* read_search() { return &search; }
    void clearSearch();
    /// Returns to the overview of results for the same text.
    Q_INVOKABLE void showOverview();

    /// Adds the current place to the history. `inChat` is the search within the open chat. Call it before
    /// showing another place.
    void record(const std::optional<SearchPlace>& inChat = std::nullopt);
    /// Returns false if there is no place left to go to, or if the user has done something else in the
    /// meantime.
    Task<bool> move(Direction direction, std::optional<SearchPlace> inChat = std::nullopt);
    /// Returns the search within the chat that has to be restored after going back. Only works once.
    std::optional<SearchPlace> takeSearch(const QString& conversation);
    /// Opens a chat from the search results, at the message if there is one.
    void openSearchResult(const Chat& chat, const QString& message);

Q_SIGNALS:
    /// Asks the view of the open chat to save its scroll position.
    void leaving();

private:
    struct Place {
        /// The contacts were shown.
        bool people = false;
        /// Absent if no chat was open.
        std::optional<QString> conversation;
        /// Membership and clear position identify the history. If they have changed, the place is no longer
        /// valid.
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
    std::optional<QString> openConversation() const;
    bool isValid(const Place& place, const std::optional<Chat>& chat) const;
    void restore(const Place& place, const std::optional<Chat>& chat);

    ChatStore& chats;
    /// The most recent place is the last.
    QProperty<Places> past;
    QProperty<Places> future;
    /// The id of the chat, and its search.
    std::optional<std::pair<QString, SearchPlace>> restoredSearch;
    bool moving = false;
};
