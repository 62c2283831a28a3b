#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <deque>
#include <functional>

class QJSEngine;
class QQmlEngine;

/// Messages about actions of the person that have failed. The page of the action may be closed by then, so
/// they are shown in the active window, one after the other.
class FailureNotices : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// The number of the current message, or 0.
    DERIVED(int, current)
    DERIVED(QString, title)
    DERIVED(QString, text)
    DERIVED(bool, repeatable)

public:
    struct Notice {
        /// The action that has failed.
        QString title;
        /// The object of the action, such as a chat or a file, or empty if the title names it.
        QString about;
        QString reason;
        /// Repeats the action. Empty if that makes no sense.
        std::function<void()> again;
        /// Called when the person has closed the message.
        std::function<void()> dismissed;
    };

    static FailureNotices& shared();
    static FailureNotices* create(QQmlEngine*, QJSEngine*);

    void add(Notice notice);
    Q_INVOKABLE void add(const QString& title, const QString& reason) {
        add({.title = title, .reason = reason});
    }
    Q_INVOKABLE void dismiss();
    /// Closes the message, and repeats the action.
    Q_INVOKABLE void repeat();
    /// Removes all messages about actions that can be repeated.
    void forgetRepeatable();

private:
    FailureNotices() = default;
    void showNext();

    std::deque<Notice> waiting;
    int last = 0;
};
