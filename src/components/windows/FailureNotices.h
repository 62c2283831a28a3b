#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <deque>
#include <functional>

class QJSEngine;
class QQmlEngine;

/// What the person has begun and could not be done. They may be elsewhere by then: it is told in the window
/// that they use, one after the other.
class FailureNotices : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// Names the one that is told now; 0 while there is none.
    DERIVED(int, current)
    DERIVED(QString, title)
    DERIVED(QString, text)
    DERIVED(bool, repeatable)

public:
    struct Notice {
        /// What was not done.
        QString title;
        /// What that was about, such as a chat or a file; empty where the title says so.
        QString about;
        QString reason;
        /// Begins it once more; none where that makes no sense.
        std::function<void()> again;
        /// The person has read it.
        std::function<void()> dismissed;
    };

    static FailureNotices& shared();
    static FailureNotices* create(QQmlEngine*, QJSEngine*);

    void add(Notice notice);
    Q_INVOKABLE void add(const QString& title, const QString& reason) {
        add({.title = title, .reason = reason});
    }
    Q_INVOKABLE void dismiss();
    /// Dismisses it, and begins once more what it is about.
    Q_INVOKABLE void repeat();
    /// Nothing that has failed until now can begin once more.
    void forgetRepeatable();

private:
    FailureNotices() = default;
    void tellNext();

    std::deque<Notice> waiting;
    int last = 0;
};
