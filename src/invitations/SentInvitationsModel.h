#pragma once

#include "Conversation.h"
#include "ViewModel.h"

/// See `SentInvitations`.
class SentInvitationsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    DERIVED(int, count)

public:
    Q_INVOKABLE void dismiss();

protected:
    void begin() override;
};
