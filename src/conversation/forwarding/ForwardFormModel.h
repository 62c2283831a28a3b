#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
#include "Observed.h"
#include "PersonChoice.h"
#include "ProfileSubject.h"

/// A chat that something can be forwarded to.
struct ForwardChoice : PersonChoice {
    Chat chat;
    /// The same chat for its profile card.
    ProfileSubject subject;
    /// The chat has already received everything.
    bool sent = false;
    /// The chat is offered because something was recently forwarded to it.
    bool recent = false;

    bool operator==(const ForwardChoice&) const = default;
};
BOOST_DESCRIBE_STRUCT(ForwardChoice, (PersonChoice), (chat, subject, sent, recent))

/// The chats of a `ForwardForm`, and which of them are chosen.
class ForwardFormModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    using Choices = RowModel<ForwardChoice, &ForwardChoice::key>;

    OBSERVED(ChatStore*, store)
    /// Several chats can be selected.
    OBSERVED(bool, multiple)
    /// The messages are forwarded as one, which is limited to `ForwardSelection::maxTargets` chats.
    OBSERVED(bool, combined)
    /// Recently used chats are listed first.
    OBSERVED(bool, showsRecent)
    /// The chats that have already received everything.
    OBSERVED(QStringList, sent)
    /// The ids of the selected chats.
    OBSERVED(QStringList, selected)
    OBSERVED(QString, search)

    ROWS(Choices, choices)
    /// There is a selected chat that can receive something.
    DERIVED(bool, canForward)
    DERIVED(bool, hasOlder)
    DERIVED(bool, loadingOlder)

public:
    ForwardFormModel();

    Q_INVOKABLE void toggle(const QString& chat);
    /// Selects the first result that isn't selected yet.
    Q_INVOKABLE void chooseFirst();
    Q_INVOKABLE void forget(const QString& recent);
    /// Loads older chats until there is another one to show, because a search may not match any chat of the
    /// next page.
    Q_INVOKABLE void loadOlder();

private:
    Task<> load();
    void continueLoading();
    void update();
    std::vector<ForwardChoice> shown() const;
    QList<Chat> recentChats() const;
    ForwardChoice choice(const Chat& chat) const;
    bool canToggle(const QString& chat) const;
    bool isReady() const;

    DeferredObserver sources{[this] { update(); }};
    QProperty<QStringList> recentIDs;
    /// Recently used chats that the inbox hasn't loaded.
    QProperty<QList<Chat>> older;
    struct Counts {
        qsizetype loaded;
        size_t shown;
    };
    /// The numbers of chats before older ones were requested. Nothing once they have arrived.
    std::optional<Counts> before;
    TaskScope scope;
};
