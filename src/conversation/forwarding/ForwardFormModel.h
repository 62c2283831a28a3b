#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "Observed.h"
#include "PersonChoice.h"
#include "ProfileSubject.h"

/// A chat that something can be forwarded to.
struct ForwardChoice : PersonChoice {
    Chat chat;
    /// The same for its card.
    ProfileSubject subject;
    /// It has its copy already.
    bool sent = false;
    /// It is offered because something was forwarded to it not long ago.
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
    /// More than one chat can be chosen.
    OBSERVED(bool, multiple)
    /// What is forwarded goes as one message, to nine chats at the most.
    OBSERVED(bool, combined)
    /// Those of the last times stand first.
    OBSERVED(bool, showsRecent)
    /// Chats that have their copy already.
    OBSERVED(QStringList, sent)
    /// The chosen chats, by id.
    OBSERVED(QStringList, selected)
    OBSERVED(QString, search)

    ROWS(Choices, choices)
    /// Something is chosen that can be forwarded to.
    DERIVED(bool, canForward)
    DERIVED(bool, hasOlder)
    DERIVED(bool, loadingOlder)

public:
    ForwardFormModel();

    Q_INVOKABLE void toggle(const QString& chat);
    /// The first that is found and not chosen yet.
    Q_INVOKABLE void chooseFirst();
    Q_INVOKABLE void forget(const QString& recent);
    /// As many as it takes to show another one: a search may find nobody in the next.
    Q_INVOKABLE void loadOlder();

private:
    Task<> load();
    Task<> findOlder();
    void update();
    std::vector<ForwardChoice> shown() const;
    QList<Chat> recentChats() const;
    ForwardChoice choice(const Chat& chat) const;
    bool canToggle(const QString& chat) const;
    bool isReady() const;

    Follower sources{[this] { update(); }};
    QProperty<QStringList> recentIDs;
    /// Recent ones that the inbox has not loaded.
    QProperty<QList<Chat>> older;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
