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

/// Follows what the person does with the mouse and the keyboard, in all windows of the program.
class UserInput : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// The person has just typed a letter, and may continue. Spaces don't count, as they also press buttons.
    DERIVED(bool, writing)
    /// The person has just moved, pressed or scrolled something with the mouse, and may be about to click.
    DERIVED(bool, pointing)
    /// The person has used the mouse since the last key press.
    DERIVED(bool, usesMouse)

public:
    static UserInput& shared();
    static UserInput* create(QQmlEngine*, QJSEngine*);

    /// Waits until the person has stopped typing.
    Task<> waitForPause();
    /// Returns whether the last press was a key, including shortcuts, and not a click.
    Q_INVOKABLE bool usesKeyboard() const { return keyed; }
    /// Call this when a key press has moved the focus to a text field, to offer the key to the field's input
    /// method. Returns false if its letter has to be inserted as it is.
    Q_INVOKABLE bool compose() const;
    /// Call this when the view that the person is using disappears. If they are typing, no window gets any
    /// keys until they click, press Tab or a shortcut, or pause.
    Q_INVOKABLE void ignoreKeyPresses();

private:
    friend class UserAction;
    struct Press {
        int key = 0;
        QString text;
        QPointF place;
    };

    explicit UserInput(QObject* parent);
    bool eventFilter(QObject* receiver, QEvent* event) override;
    /// Returns whether the current key press has to be ignored.
    bool isIgnored();
    void recordPress(const Press& press);
    void write();
    void point();

    /// Counts the presses. Repeating the same press doesn't count, because it only shows impatience.
    int presses = 0;
    Press last;
    std::unique_ptr<QKeyEvent> pressed;
    bool keyed = false;
    QTimer pause;
    /// Runs while `pointing` is set.
    QTimer aiming;
    /// Runs while keys are ignored.
    QTimer ignoring;
};

/// A request of the person that takes a while. If they have typed or clicked since (`isLatest` returns
/// false), its result must not change the open chat or take the focus.
class UserAction {
public:
    bool isLatest() const { return presses == UserInput::shared().presses; }

private:
    int presses = UserInput::shared().presses;
};
