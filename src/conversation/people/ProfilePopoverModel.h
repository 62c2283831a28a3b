#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "ProfileSubject.h"

/// What a profile card tells, with the newest that the service knows.
class ProfilePopoverModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(ChatStore*, store)
    OBSERVED(ProfileSubject, subject)

    DERIVED(QString, name)
    DERIVED(QString, url)
    DERIVED(QString, username)
    DERIVED(bool, agent)
    DERIVED(bool, group)
    DERIVED(Chat, chat)
    /// Whose presence is shown; empty for nobody.
    DERIVED(QString, presenceID)
    DERIVED(QString, creator)
    DERIVED(QString, bio)
    DERIVED(bool, canMessage)
    /// The chat with them is being opened.
    ATTEMPT(opening)

public:
    ProfilePopoverModel();

    /// Asks the service for what is not known. Once for a card.
    Q_INVOKABLE void load();
    /// Shows the chat with them in the main window.
    Q_INVOKABLE void message();

Q_SIGNALS:
    /// The chat is open: the card has done its work.
    void done();

private:
    std::optional<Person> base() const;
    std::optional<Person> profile() const;
    Task<> fetch();
    Task<> openChat();

    ObservedValue<std::optional<Person>> details;
    TaskScope scope;
};
