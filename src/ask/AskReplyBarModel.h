#pragma once

#include "AskReplies.h"
#include "Follower.h"
#include "ViewModel.h"

/// What an agent has answered in its chat for the drafts of others.
class AskReplyBarModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(Conversation*, room)
    /// The answers in short, each with `title` and `text`.
    DERIVED(QVariantList, replies)
    /// The one that is offered, by its place and by its id.
    DERIVED(int, index)
    DERIVED(QString, reply)
    /// The chat that it is for, and what it says; empty without one.
    DERIVED(QString, name)
    DERIVED(QString, text)
    DERIVED(bool, inserting)

public:
    Q_INVOKABLE void choose(int index);
    /// `append`: below what is written in that chat already.
    Q_INVOKABLE void use(bool append);
    Q_INVOKABLE void dismiss();

Q_SIGNALS:
    /// Something is written there: shall the answer be added?
    void confirmationWanted();

protected:
    void begin() override { update(); }

private:
    void update();
    Task<> insert(AskReply reply, bool append);

    std::vector<AskReply> offered;
    /// By its id.
    QString chosen;
    /// The one that the person is asked about. Another may come meanwhile.
    AskReply questioned;
    Follower changes{[this] { update(); }};
    TaskScope scope;
};
