#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "NoticePost.h"
#include "NoticeSource.h"
#include "ProfileSubject.h"
#include "ViewModel.h"

/// Loads the person or post that a notice is about.
class NoticeSourceModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set once.
    OBSERVED(NoticeSource, source)
    OBSERVED(ChatStore*, store)

    /// One of these is true after loading.
    DERIVED(bool, hasProfile)
    DERIVED(bool, hasPost)
    DERIVED(ProfileSubject, profile)
    DERIVED(NoticePost, post)
    /// The id of the comment that the notice is about, or empty.
    DERIVED(QString, comment)
    ASYNC_ACTION(loading)

public:
    NoticeSourceModel();

    Q_INVOKABLE void load();

protected:
    void begin() override { load(); }

private:
    Task<> fetch();
    Task<> fetchProfile();

    TaskScope scope;
};
