#pragma once

#include "Observed.h"
#include "Task.h"

#include <QKeyEvent>
#include <QPointF>
#include <QTimer>
#include <QtQml/qqmlregistration.h>
#include <memory>

class QJSEngine;
class QQmlEngine;

/// What the person does with mouse and keys, in any window of the program.
class Hands : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// A letter was typed a moment ago, and the next one may be on its way. Spaces also press buttons, and
    /// don't count.
    DERIVED(bool, writing)

public:
    static Hands& shared();
    static Hands* create(QQmlEngine*, QJSEngine*);

    /// Goes on once nobody writes.
    Task<> rest();
    /// What was pressed last was a key, that of a shortcut included.
    Q_INVOKABLE bool useKeys() const { return keyed; }
    /// For a key that is being pressed, and whose letter begins a text elsewhere: offers it to the input
    /// method of the field that has got the keyboard for it. False when the letter is to be written as it is.
    Q_INVOKABLE bool compose() const;
    /// What the person was at has gone from under their hands. Who is still writing turns to the rest in
    /// their own time: no window takes keys until they click, press Tab or pause.
    Q_INVOKABLE void ignoreKeys();

private:
    friend class Wish;
    struct Press {
        int key = 0;
        QString text;
        QPointF place;
    };

    explicit Hands(QObject* parent);
    bool eventFilter(QObject* receiver, QEvent* event) override;
    /// Whatever was just typed.
    bool isIgnored();
    void take(const Press& press);
    void write();

    /// Counts what was pressed. The same once more is no other one, but impatience.
    int presses = 0;
    Press last;
    std::unique_ptr<QKeyEvent> pressed;
    bool keyed = false;
    QTimer pause;
    /// Runs while keys are ignored.
    QTimer ignoring;
};

/// Something that the person asks for, and that takes its time. Who has typed or clicked since has gone on:
/// it may still be done, but what comes of it leaves them the chat that they see, and the keyboard.
class Wish {
public:
    bool isLatest() const { return presses == Hands::shared().presses; }

private:
    int presses = Hands::shared().presses;
};
