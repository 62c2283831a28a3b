#pragma once

#include "Attempt.h"
#include "ChatParticipants.h"
#include "ChatStore.h"
#include "ContactsStore.h"
#include "Follower.h"
#include "GroupCreation.h"
#include "PersonChoice.h"
#include "ProfileSubject.h"
#include "ViewModel.h"

/// Somebody who can be chosen for a chat, and whose profile can be opened.
struct ChatPerson : PersonChoice {
    ProfileSubject subject;

    bool operator==(const ChatPerson&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatPerson, (PersonChoice), (subject))

/// Chooses people for a new chat, or for one that exists. A direct chat stays as it is: with others it
/// becomes a group of its own.
class ChatPeopleModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<ChatPerson, &ChatPerson::key>;

    // They stay as they are.
    OBSERVED(ChatStore*, store)
    /// Null for a new chat.
    OBSERVED(Conversation*, existing)

    OBSERVED(QString, search)
    /// Of the group.
    OBSERVED(QString, name)
    ROWS(Rows, people)
    ROWS(Rows, chosen)
    /// Contacts or agents are being loaded.
    DERIVED(bool, loading)
    /// There are more contacts.
    DERIVED(bool, more)
    DERIVED(bool, loadingContacts)
    /// The user's own agents.
    ATTEMPT(loadingVyns)

    /// People are added to a direct chat, which stays as it is.
    DERIVED(bool, separate)
    DERIVED(bool, makesGroup)
    DERIVED(bool, ready)
    ATTEMPT(confirming)
    DERIVED(QString, contactsError)

public:
    Q_INVOKABLE void toggle(const QString& person);
    /// False when they were not chosen.
    Q_INVOKABLE bool remove(const QString& person);
    /// The first who is found and not chosen yet.
    Q_INVOKABLE void chooseFirst();
    Q_INVOKABLE void loadMore() { contacts->startLoading({.append = true}); }
    Q_INVOKABLE void loadVyns();
    Q_INVOKABLE void confirm();
    /// Asks once more for the group that was asked for before.
    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// The chat has what the user wanted.
    void finished();

protected:
    void begin() override;

private:
    GroupCreation& creation() const { return store->session.get<GroupCreation>(); }
    QSet<QString> members() const;
    ChatParticipants participants() const;
    ChatPerson row(const Person& person, const ChatParticipants& among) const;
    void update();

    Task<> fetchVyns();
    void finish(std::function<Task<>()> work);
    Task<> openChat(Person person);
    Task<> add(QStringList people);
    GroupCreation::Request request(const std::vector<Person>& people) const;

    std::shared_ptr<ContactsStore> contacts;
    ObservedValue<std::vector<Person>> vyns;
    ObservedValue<std::vector<Person>> selected;
    Follower sources{[this] { update(); }};
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
