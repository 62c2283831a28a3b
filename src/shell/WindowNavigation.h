#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "ChatVisits.h"
#include "ContactsStore.h"
#include "ProfileSubject.h"

/// Where the main window of an account stands, and its ways from one chat to another.
class WindowNavigation : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ChatStore*, chats)
    /// The contacts that the sidebar can show in place of the chats.
    DERIVED(ContactsStore*, directory)
    DERIVED(bool, people)
    /// The chat stands alone, without the rail and the list. Every way to another chat ends this.
    OBSERVED(bool, detailOnly)
    OBSERVED(bool, accountOpen)
    /// The chat with somebody, which may have to be made, is on its way.
    ATTEMPT(meeting)
    /// What the list of chats is searched for.
    DERIVED(QString, search)
    /// Why something that the person did has not worked; empty for no reason.
    OBSERVED(QString, actionError)

public:
    WindowNavigation();
    ~WindowNavigation() override;

    /// A second time, it ends the search.
    Q_INVOKABLE void showChats();
    Q_INVOKABLE void showContacts();
    /// Those of them who ask to be contacts.
    Q_INVOKABLE void showRequests();
    /// People are chosen for a new chat.
    Q_INVOKABLE void newChat();
    /// Somebody new is searched for.
    Q_INVOKABLE void addContacts();
    /// Shows the chat with somebody, which may have to be made.
    Q_INVOKABLE void open(const ProfileSubject& subject);
    Q_INVOKABLE void startSearch();
    Q_INVOKABLE void setSearch(const QString& text);
    /// The open chat is what the person wants to see.
    Q_INVOKABLE void revealSelection();
    /// The chat that stands so many rows after the open one.
    Q_INVOKABLE void stepChat(int offset);
    /// Past the end, the first one.
    Q_INVOKABLE void nextUnreadChat();
    Q_INVOKABLE void goBack() { revisit(ChatVisits::Direction::back); }
    Q_INVOKABLE void goForward() { revisit(ChatVisits::Direction::forward); }
    void revisit(ChatVisits::Direction direction);
    Q_INVOKABLE void markAllAsRead();

    /// A chat that was named outside the program, and a message in it.
    struct Destination {
        QString account;
        QString room;
        std::optional<QString> message;
    };
    /// Ends without a word when the person has gone elsewhere meanwhile.
    Task<> openAlert(Destination destination);
    /// What is still on the way to a chat ends.
    Q_INVOKABLE void cancelOpening();

Q_SIGNALS:
    /// The search field takes the keyboard.
    void searchStarted();
    void newChatWanted();
    /// The person has turned to a chat from outside of the program.
    void newChatAbandoned();
    /// The groups to which the person is invited.
    void invitationsWanted();
    /// A new agent.
    void newVynWanted();
    /// A link or a QR code to follow.
    void codeWanted();
    /// The user's own agents.
    void vynsWanted();

private:
    ChatVisits& visits() const;
    void follow();

    std::shared_ptr<ContactsStore> contacts;
    std::vector<QPropertyNotifier> changes;
    /// The move through the visits that is under way.
    RunningTask opening;
    /// Counts what the person asks for, so that older wishes know.
    int wishes = 0;
    TaskScope scope;
};
