#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "IndividualForwards.h"
#include "ViewModel.h"

/// Forwards messages of a chat to others.
class ForwardSheetModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Set by the sheet. `conversation` and `messages` are set only once.
    OBSERVED(Conversation*, conversation)
    /// The ids of the messages.
    OBSERVED(QStringList, messages)
    /// The ids of the selected chats.
    OBSERVED(QStringList, targets)
    /// The person wants to forward the messages as one.
    OBSERVED(bool, together)

    DERIVED(int, count)
    /// The messages can be forwarded as one.
    DERIVED(bool, combinable)
    /// The messages will be forwarded as one.
    DERIVED(bool, combined)
    /// `together` can't be changed, because some messages have already been sent or too many chats are
    /// selected.
    DERIVED(bool, locked)
    /// The chats that have already received all messages.
    DERIVED(QStringList, sent)
    ASYNC_ACTION(sending)
    /// What won't be forwarded, or empty.
    DERIVED(QString, note)
    /// The error message, or empty.
    DERIVED(QString, error)

public:
    ForwardSheetModel();

    Q_INVOKABLE void forward();
    Q_INVOKABLE void dismissError();

Q_SIGNALS:
    void forwarded();

protected:
    void begin() override;

private:
    Task<> send();

    std::optional<ForwardSelection> selection;
    const std::shared_ptr<IndividualForwards> copies = std::make_shared<IndividualForwards>();
    ObservedValue<bool> hasExpired;
    TaskScope scope;
};
