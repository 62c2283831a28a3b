#pragma once

#include "AsyncAction.h"
#include "ChatParticipants.h"
#include "ChatStore.h"
#include "ContactsStore.h"
#include "DeferredObserver.h"
#include "GroupCreation.h"
#include "PersonChoice.h"
#include "ProfileSubject.h"
#include "ViewModel.h"

/// A person who can be selected for a chat, and whose profile can be opened.
struct ChatPerson : PersonChoice {
    ProfileSubject subject;

    bool operator==(const ChatPerson&) const = default;
};
BOOST_DESCRIBE_STRUCT(ChatPerson, (PersonChoice), (subject))

/// Selects people for a new or an existing chat. Adding people to a direct chat creates a separate group
/// instead.
class ChatPeopleModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<ChatPerson, &ChatPerson::key>;

    // `store` and `existing` are set only once.
    OBSERVED(ChatStore*, store)
    /// Null for a new chat.
    OBSERVED(Conversation*, existing)

    OBSERVED(QString, search)
    /// The name of the new group.
    OBSERVED(QString, name)
    ROWS(Rows, people)
    ROWS(Rows, chosen)
    /// Whether contacts or agents are being loaded.
    DERIVED(bool, loading)
    /// Whether there are more contacts to load.
    DERIVED(bool, more)
    DERIVED(bool, loadingContacts)
    /// Loads the user's own agents.
    ASYNC_ACTION(loadingVyns)

    /// Whether people are being added to a direct chat, which creates a separate group.
    DERIVED(bool, separate)
    DERIVED(bool, makesGroup)
    DERIVED(bool, ready)
    ASYNC_ACTION(confirming)
    DERIVED(QString, contactsError)

public:
    Q_INVOKABLE void toggle(const QString& person);
    /// Removes a person from the selection. Returns false if they weren't selected.
    Q_INVOKABLE bool remove(const QString& person);
    /// Selects the first person in the list who isn't selected yet.
    Q_INVOKABLE void chooseFirst();
    Q_INVOKABLE void loadMore() { contacts->startLoading({.append = true}); }
    Q_INVOKABLE void loadVyns();
    Q_INVOKABLE void confirm();
    /// Repeats the last request to create a group, if its result is unknown.
    Q_INVOKABLE void retry();

Q_SIGNALS:
    /// Emitted after the chat has been created or the people have been added.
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
    DeferredObserver sources{[this] { update(); }};
    TaskScope scope;
};
