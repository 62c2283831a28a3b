#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "IndividualForwards.h"
#include "ViewModel.h"

/// Messages of a chat on their way to others.
class ForwardSheetModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Of the sheet. The first two stay as they are.
    OBSERVED(Conversation*, room)
    /// Their ids.
    OBSERVED(QStringList, messages)
    /// The chosen chats.
    OBSERVED(QStringList, targets)
    /// The person wants them as one message.
    OBSERVED(bool, together)

    DERIVED(int, count)
    /// They can go as one message.
    DERIVED(bool, combinable)
    /// They will.
    DERIVED(bool, combined)
    /// It is too late to choose that, or there are too many chats.
    DERIVED(bool, locked)
    /// Chats that have all of them already.
    DERIVED(QStringList, sent)
    ATTEMPT(sending)
    /// What is not forwarded; empty for nothing.
    DERIVED(QString, note)
    /// Why it has not worked; empty for no reason.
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
