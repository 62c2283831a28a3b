#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "ProfileSubject.h"

/// The content of a profile card, with the newest data of the service.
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
    /// The id of the person whose presence is shown, or empty.
    DERIVED(QString, presenceID)
    DERIVED(QString, creator)
    DERIVED(QString, bio)
    DERIVED(bool, canMessage)
    /// The chat with the person is being opened.
    ASYNC_ACTION(opening)

public:
    ProfilePopoverModel();

    /// Loads missing data from the service. Called once for each card.
    Q_INVOKABLE void load();
    /// Opens the chat with the person in the main window.
    Q_INVOKABLE void message();

Q_SIGNALS:
    /// Emitted when the chat is open, to close the card.
    void done();

private:
    std::optional<Person> base() const;
    std::optional<Person> profile() const;
    Task<> fetch();
    Task<> openChat();

    ObservedValue<std::optional<Person>> details;
    TaskScope scope;
};
