#pragma once

#include <QObject>
#include <QPointer>

/// An event filter that keeps presses from reaching items. The movements after an ignored press are ignored,
/// too: otherwise, a button would count as pressed as soon as the hand moves the mouse a little.
class PressFilter : public QObject {
public:
    using QObject::QObject;

protected:
    /// Returns whether to ignore this event.
    virtual bool ignores(QObject& receiver, QEvent& event) = 0;

private:
    bool eventFilter(QObject* receiver, QEvent* event) final;

    /// The item whose press was ignored last. Qt sends it the events of the mouse until the release.
    QPointer<QObject> ignored;
};
