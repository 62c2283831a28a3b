#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "ViewModel.h"

/// What can be done with a saved post: it can go, and be sent to a chat.
class SavedPostModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both stay as they are.
    OBSERVED(ChatStore*, store)
    /// Its id.
    OBSERVED(QString, post)
    ATTEMPT(removing)
    /// Why it can't be sent to that chat; empty for no reason.
    DERIVED(QString, restriction)

public:
    Q_INVOKABLE void remove();
    Q_INVOKABLE void send(const QString& chat);

Q_SIGNALS:
    void sent();

private:
    Task<> takeAway();

    TaskScope scope;
};
