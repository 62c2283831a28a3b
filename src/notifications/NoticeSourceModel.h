#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "NoticePost.h"
#include "NoticeSource.h"
#include "ProfileSubject.h"
#include "ViewModel.h"

/// What a notice leads to, as the service has it now.
class NoticeSourceModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Both are set once.
    OBSERVED(NoticeSource, source)
    OBSERVED(ChatStore*, store)

    /// One of them holds once it was loaded.
    DERIVED(bool, hasProfile)
    DERIVED(bool, hasPost)
    DERIVED(ProfileSubject, profile)
    DERIVED(NoticePost, post)
    /// Of the post; empty for none.
    DERIVED(QString, comment)
    ATTEMPT(loading)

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
