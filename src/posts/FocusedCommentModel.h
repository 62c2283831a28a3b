#pragma once

#include "ChatStore.h"
#include "NoticePost.h"

#include <QQmlParserStatus>

/// One comment of a post that is shown. The service is asked where the post doesn't bring it along.
class FocusedCommentModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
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
    void classBegin() override {}
    void componentComplete() override { load(); }

private:
    Task<> fetch();
    void show(const NoticePost::Comment& comment);

    RunningTask loading;
    TaskScope scope;
};
