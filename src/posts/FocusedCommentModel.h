#pragma once

#include "ChatStore.h"
#include "NoticePost.h"
#include "ViewModel.h"

/// One comment of a post that is shown. The service is asked where the post doesn't bring it along.
class FocusedCommentModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // These are set once.
    OBSERVED(NoticePost, entry)
    /// Its id.
    OBSERVED(QString, target)
    OBSERVED(ChatStore*, store)

    /// Its author and text are known. A comment may have no text.
    DERIVED(bool, found)
    DERIVED(QString, author)
    DERIVED(QString, text)
    /// It is gone.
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
