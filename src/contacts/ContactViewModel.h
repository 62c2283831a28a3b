#pragma once

#include "Answer.h"
#include "ContactsStore.h"
#include "PrivateContactEditor.h"
#include "ProfileSubject.h"
#include "ViewModel.h"

#include <QVariant>

struct ChatEvent;

/// The page of the person who is chosen in the directory. What can be done with them follows from the list
/// that they were chosen in.
class ContactViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// Set once, while somebody is chosen there. Another person needs another page.
    OBSERVED(ContactsStore*, directory)
    DERIVED(ProfileSubject, subject)
    DERIVED(QString, name)
    DERIVED(QString, url)
    DERIVED(QString, username)
    DERIVED(bool, showsVynBadge)
    /// Whose presence is shown; empty for nobody.
    DERIVED(QString, presenceID)
    /// Who made the agent.
    DERIVED(QString, creator)
    DERIVED(QString, bio)
    /// The request that waits for an answer, and when it came.
    DERIVED(QString, request)
    DERIVED(QString, requestDate)

    /// They are one of the user's contacts, and their page was opened as such.
    DERIVED(bool, isContact)
    DERIVED(bool, hasPermissions)
    DERIVED(bool, canMessage)
    /// Each with `title`, `action` and whether it is the `main` one.
    DERIVED(QVariantList, buttons)
    /// They wait for the user's answer.
    DERIVED(bool, hasAsked)
    /// Stands in the place of buttons; `isDone` where the user has just done it.
    DERIVED(QString, note)
    DERIVED(bool, isDone)
    /// What can be done is not known yet, or could not be learnt.
    DERIVED(bool, looking)
    DERIVED(bool, canRetry)
    /// Of the notes that were opened last.
    DERIVED(PrivateContactEditor*, notes)

public:
    Q_INVOKABLE void look();
    Q_INVOKABLE void showRequests() { directory->tab = ContactsStore::Directory::received; }
    /// Asks first where that is wise.
    Q_INVOKABLE void press(int action);
    Q_INVOKABLE void remove() { press(int(ContactAction::remove)); }
    Q_INVOKABLE void block() { press(int(ContactAction::block)); }
    Q_INVOKABLE void perform(int action) { directory->start(ContactAction(action), person.value()); }
    Q_INVOKABLE void openNotes();
    /// They have another name among the user's contacts now.
    Q_INVOKABLE void rename();

Q_SIGNALS:
    /// The person agrees, or not; then `perform` takes the action.
    void asking(int action, const QString& title, const QString& question);

protected:
    void begin() override;

private:
    using Directory = ContactsStore::Directory;

    /// What can be done with somebody who was searched for.
    enum class Standing { unknown, unreachable, stranger, added, asked, hasAsked, connected, blocked, gone };

    void bindProfile();
    void bindActions();
    std::optional<QString> creatorName() const;
    Standing standing() const;
    std::vector<ContactAction> offered() const;
    void follow();
    void receive(const ChatEvent& event);
    Task<> fetch();

    /// As they were chosen.
    ObservedValue<Person> person;
    /// As the service tells of them now.
    ObservedValue<std::optional<Person>> details;
    ObservedValue<bool> lookupFailed;
    /// It ends what it has begun, even if this page goes before.
    std::shared_ptr<PrivateContactEditor> editor;
    QPropertyNotifier change;
    TaskScope scope;
    RunningTask lookup;
};
