#pragma once

#include "Conversation.h"

/// See `SentInvitations`.
class SentInvitationsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    DERIVED(int, count)

public:
    SentInvitationsModel();

    Q_INVOKABLE void dismiss();
};
