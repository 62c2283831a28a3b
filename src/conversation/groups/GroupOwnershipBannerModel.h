#pragma once

#include "Conversation.h"
#include "GroupOwnershipTransfer.h"
#include "ViewModel.h"

/// The text about the offer to own a group, and the answers to it.
class GroupOwnershipBannerModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set only once.
    OBSERVED(Conversation*, conversation)
    /// Empty while there is no offer.
    DERIVED(QString, text)
    /// The titles of the answers that the user can give.
    DERIVED(QStringList, answers)
    /// An answer is being sent, or the group is being changed in another way.
    DERIVED(bool, busy)
    /// Why the last answer has failed, or empty.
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

    /// The id of the offer that is shown.
    ObservedValue<QString> shown;
    TaskScope scope;
};
