#pragma once

#include "AppStateViewModel.h"
#include "ChatStore.h"

/// The chats of the session that is current when a window opens. Another session has its own chats and
/// windows.
class CurrentChats : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(AppStateViewModel*, model)
    DERIVED(ChatStore*, chats)

public:
    CurrentChats();
};
