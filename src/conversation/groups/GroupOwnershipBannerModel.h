#pragma once

#include "Conversation.h"
#include "GroupOwnershipTransfer.h"
#include "ViewModel.h"

/// What is said about the offer to own a group, and the answers to it.
class GroupOwnershipBannerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(Conversation*, room)
    /// Empty while there is no offer.
    DERIVED(QString, text)
    /// The titles of the answers that the user can give.
    DERIVED(QStringList, answers)
    /// One is being sent, or the group changes in another way.
    DERIVED(bool, busy)
    /// Why the last one has not worked; empty for no reason.
    DERIVED(QString, failure)

public:
    Q_INVOKABLE void answer(int index);

protected:
    void begin() override;

private:
    using Transfer = GroupOwnershipTransfer;

    std::optional<Transfer> pending() const;
    QString describe(const Transfer& transfer) const;
    Task<> respond(Transfer transfer, Transfer::Response response);

    /// The offer that is shown, by its id.
    ObservedValue<QString> shown;
    QPropertyNotifier another;
    TaskScope scope;
};
