#pragma once

#include "AppStateViewModel.h"
#include "ChatStore.h"

/// The chats of the session that is the program's as a window begins to show them. Another session has its
/// own, and windows of its own.
class PresentChats : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(AppStateViewModel*, model)
    DERIVED(ChatStore*, chats)

public:
    PresentChats();

private:
    QPropertyNotifier modelChange;
};
