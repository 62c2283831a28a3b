#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "ChatVisits.h"
#include "ContactsStore.h"
#include "ProfileSubject.h"

/// The state of the main window, and the actions that lead to another chat.
class WindowNavigation : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(ChatStore*, chats)
    /// The contacts. The sidebar shows them instead of the chats if `people` is true.
    DERIVED(ContactsStore*, directory)
    DERIVED(bool, people)
    /// Only the chat is visible, without the sidebar. Opening another chat resets this.
    OBSERVED(bool, detailOnly)
    OBSERVED(bool, accountOpen)
    /// Opens the direct chat with a person, and creates it if necessary.
    ASYNC_ACTION(openingChat)
    /// The requests to join the open group have to be shown. The view resets this when it shows them.
    OBSERVED(bool, joinRequestsWanted)
    /// The text in the search field above the chats.
    DERIVED(QString, search)
    /// The error message of the last action, or empty.
    OBSERVED(QString, actionError)

public:
    WindowNavigation();
    ~WindowNavigation() override;

    /// If the chats are already visible, ends the search.
    Q_INVOKABLE void showChats();
    Q_INVOKABLE void showContacts();
    /// Shows the received contact requests.
    Q_INVOKABLE void showRequests();
    /// Opens the sheet in which people are selected for a new chat.
    Q_INVOKABLE void newChat();
    /// Opens the search for new contacts.
    Q_INVOKABLE void addContacts();
    /// Opens the chat with a person, and creates it if necessary.
    Q_INVOKABLE void open(const ProfileSubject& subject);
    Q_INVOKABLE void startSearch();
    Q_INVOKABLE void setSearch(const QString& text);
    /// Makes the open chat visible.
    Q_INVOKABLE void revealSelection();
    /// Opens the chat that is `offset` rows after the open one.
    Q_INVOKABLE void stepChat(int offset);
    /// Continues at the beginning of the list after the last chat.
    Q_INVOKABLE void nextUnreadChat();
    Q_INVOKABLE void goBack() { revisit(ChatVisits::Direction::back); }
    Q_INVOKABLE void goForward() { revisit(ChatVisits::Direction::forward); }
    void revisit(ChatVisits::Direction direction);
    Q_INVOKABLE void markAllAsRead();

    /// A chat from a notification or a link, and optionally a message in it.
    struct Destination {
        QString account;
        QString conversation;
        std::optional<QString> message;
        /// Show the requests to join the group, instead of a message.
        bool joinRequests = false;
    };
    /// Does nothing if the person has done something else in the meantime.
    Task<> openAlert(Destination destination);
    /// Cancels the actions that would open another chat.
    Q_INVOKABLE void cancelOpening();

Q_SIGNALS:
    /// Emitted to move the focus to the search field.
    void searchStarted();
    void newChatWanted();
    /// Emitted when a chat is opened from a notification or a link, to close the sheet for a new chat.
    void newChatAbandoned();
    /// Emitted to show the groups to which the user is invited.
    void invitationsWanted();
    /// Emitted to create a new agent.
    void newVynWanted();
    /// Emitted to open a link or a QR code.
    void codeWanted();
    /// Emitted to show the user's own agents.
    void vynsWanted();

private:
    ChatVisits& visits() const;
    void follow();

    std::shared_ptr<ContactsStore> contacts;
    /// The running move back or forward.
    RunningTask opening;
    /// Incremented with each action, so that an older one can tell that it is outdated.
    int cancellations = 0;
    TaskScope scope;
};
