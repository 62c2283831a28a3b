#pragma once

#include "CallController.h"
#include "ChatStore.h"

/// Where a view finds what the account has to do with calls.
class CallPlace : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ChatStore*, store)
    DERIVED(CallController*, calls)

public:
    CallPlace();
};
