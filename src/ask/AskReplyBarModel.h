#pragma once

#include "AskReplies.h"
#include "DeferredObserver.h"
#include "ViewModel.h"

/// The answers in an agent's chat that are meant for the drafts of other chats.
class AskReplyBarModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(Conversation*, conversation)
    /// The shortened answers, each with `title` and `text`.
    DERIVED(QVariantList, replies)
    /// The index and the id of the answer that is offered.
    DERIVED(int, index)
    DERIVED(QString, reply)
    /// The name of the chat for which it is meant, and its text. Both are empty if there is no answer.
    DERIVED(QString, name)
    DERIVED(QString, text)
    DERIVED(bool, inserting)

public:
    Q_INVOKABLE void choose(int index);
    /// Adds the answer to the draft of that chat. If there already is a draft, this only works with `append`.
    Q_INVOKABLE void use(bool append);
    Q_INVOKABLE void dismiss();

Q_SIGNALS:
    /// Emitted if that chat already has a draft, to ask whether to add the answer to it.
    void confirmationWanted();

protected:
    void begin() override { update(); }

private:
    void update();
    Task<> insert(AskReply reply, bool append);

    std::vector<AskReply> offered;
    /// The id of the answer that the person has chosen.
    QString chosen;
    /// The answer in the open confirmation. Others may arrive in the meantime.
    AskReply questioned;
    DeferredObserver changes{[this] { update(); }};
    TaskScope scope;
};
