#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "ViewModel.h"

/// Removes a saved post, or sends it to a chat.
class SavedPostModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set once.
    OBSERVED(ChatStore*, store)
    /// The id of the post.
    OBSERVED(QString, post)
    ASYNC_ACTION(removing)
    /// Why the post can't be sent to the selected chat, or empty.
    DERIVED(QString, restriction)

public:
    Q_INVOKABLE void remove();
    Q_INVOKABLE void send(const QString& chat);

Q_SIGNALS:
    void sent();

private:
    Task<> unsave();

    TaskScope scope;
};
