#pragma once

#include "ChatStore.h"
#include "NoticePost.h"
#include "ViewModel.h"

/// Loads a post for a view, once the view is visible.
class PostReader : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Only one of these is set, and never changes.
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatStore*, store)
    /// The id of the post.
    OBSERVED(QString, post)
    OBSERVED(bool, seen)
    DERIVED(NoticePost, entry)
    DERIVED(bool, loaded)
    DERIVED(bool, failed)

public:
    PostReader() { seen = true; }

    Q_INVOKABLE void load();

protected:
    void begin() override;

private:
    void show();
    void showKnown();
    Task<> fetch(QUuid id);
    Session session() const { return conversation ? conversation->session : store->session; }

    RunningTask loading;
    TaskScope scope;
};
