#pragma once

#include "ContactsStore.h"
#include "PrivateContactEditor.h"
#include "ProfileSubject.h"
#include "SharedPromise.h"
#include "ViewModel.h"

#include <QVariant>

struct ChatEvent;

/// The state of a person's page. The available actions depend on the list in which the person was selected.
class ContactViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// Set once, while a person is selected in it. Each person gets a new page.
    OBSERVED(ContactsStore*, directory)
    DERIVED(ProfileSubject, subject)
    DERIVED(QString, name)
    DERIVED(QString, url)
    DERIVED(QString, username)
    DERIVED(bool, showsVynBadge)
    /// The id of the person whose online status is shown, or empty.
    DERIVED(QString, presenceID)
    /// The name of the person who made the agent.
    DERIVED(QString, creator)
    DERIVED(QString, bio)
    /// The pending contact request, and its date.
    DERIVED(QString, request)
    DERIVED(QString, requestDate)

    /// The person was selected in the list of contacts.
    DERIVED(bool, isContact)
    DERIVED(bool, hasPermissions)
    DERIVED(bool, canMessage)
    /// Each has a `title`, an `action` and whether it is the `main` one.
    DERIVED(QVariantList, buttons)
    /// The person has sent a request, and waits for the user's answer.
    DERIVED(bool, hasAsked)
    /// Shown instead of buttons. `isDone` is true if the user has just sent the request.
    DERIVED(QString, note)
    DERIVED(bool, isDone)
    /// The relationship to the person is being loaded, or couldn't be loaded.
    DERIVED(bool, looking)
    DERIVED(bool, canRetry)
    /// The private details that were opened last.
    DERIVED(PrivateContactEditor*, notes)

public:
    Q_INVOKABLE void loadPerson();
    Q_INVOKABLE void showRequests() { directory->tab = ContactsStore::Directory::received; }
    /// Asks for confirmation before removing or blocking a contact.
    Q_INVOKABLE void press(int action);
    Q_INVOKABLE void remove() { press(int(ContactAction::remove)); }
    Q_INVOKABLE void block() { press(int(ContactAction::block)); }
    Q_INVOKABLE void perform(int action) { directory->start(ContactAction(action), person.value()); }
    Q_INVOKABLE void openNotes();
    /// Reloads the names after the user has changed the person's nickname.
    Q_INVOKABLE void rename();

Q_SIGNALS:
    /// Emitted to ask for confirmation. If the user agrees, call `perform` with the action.
    void confirmationRequested(int action, const QString& title, const QString& question);

protected:
    void begin() override;

private:
    using Directory = ContactsStore::Directory;

    /// The user's relationship to a person who was found by search.
    enum class RelationshipStatus {
        unknown,
        unreachable,
        stranger,
        added,
        asked,
        hasAsked,
        connected,
        blocked,
        gone
    };

    void bindProfile();
    void bindActions();
    std::optional<QString> creatorName() const;
    RelationshipStatus relationshipStatus() const;
    std::vector<ContactAction> offered() const;
    void follow();
    void receive(const ChatEvent& event);
    Task<> fetch();

    /// The person as the list describes them.
    ObservedValue<Person> person;
    /// The current details from the service, once they are loaded.
    ObservedValue<std::optional<Person>> details;
    ObservedValue<bool> lookupFailed;
    /// Keeps the last editor for the view. Its own tasks keep it alive after this page is deleted.
    std::shared_ptr<PrivateContactEditor> editor;
    TaskScope scope;
    RunningTask lookup;
};
