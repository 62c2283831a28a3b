#pragma once

#include "ChatStore.h"
#include "NoticePost.h"
#include "NoticeSource.h"
#include "ProfileSubject.h"

#include <QQmlParserStatus>

/// What a notice leads to, as the service has it now.
class NoticeSourceModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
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
    DERIVED(bool, failed)

public:
    NoticeSourceModel();

    Q_INVOKABLE void load();

protected:
    void classBegin() override {}
    void componentComplete() override { load(); }

private:
    Task<> fetch();
    Task<> fetchProfile();

    RunningTask loading;
    TaskScope scope;
};
