#pragma once

#include "CallController.h"
#include "ChatStore.h"

/// Provides the account's `CallController` to views.
class CallModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(ChatStore*, store)
    DERIVED(CallController*, calls)

public:
    CallModel();
};
