#pragma once

#include "ChatStore.h"
#include "NoticePost.h"
#include "ViewModel.h"

/// A comment on a post. It is loaded from the service if the post doesn't contain it.
class FocusedCommentModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // These are set once.
    OBSERVED(NoticePost, entry)
    /// The id of the comment.
    OBSERVED(QString, target)
    OBSERVED(ChatStore*, store)

    /// The comment is loaded. Its `text` may be empty.
    DERIVED(bool, found)
    DERIVED(QString, author)
    DERIVED(QString, text)
    /// The comment doesn't exist any more.
    DERIVED(bool, unavailable)
    DERIVED(bool, failed)

public:
    Q_INVOKABLE void load();

protected:
    void begin() override { load(); }

private:
    Task<> fetch();
    void show(const NoticePost::Comment& comment);

    RunningTask loading;
    TaskScope scope;
};
