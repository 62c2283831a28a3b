#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>

class QKeyEvent;

/// Keeps the place of those who use a window by keys alone: the focus ring outlasts a look at another window
/// and a moment in which its button is disabled, what the keyboard reaches comes into sight where it can be
/// scrolled, and from what vanishes it goes on to what is next to that. Shift F10 is the Menu key, which many
/// keyboards lack.
class KeyboardPlace : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickWindow* window MEMBER window WRITE setWindow REQUIRED)

public:
    using QObject::QObject;

    /// For the Tab key, from something that is no stop of that key itself, as a page is that has just opened.
    Q_INVOKABLE void goOn(bool forward);

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void setWindow(QQuickWindow* newWindow);
    bool pressMenuKey(QKeyEvent& key);
    void comeBack();
    void follow();
    void leaveVanished();

    QPointer<QQuickWindow> window;
    /// What had the ring when the window was left.
    QPointer<QQuickItem> ringed;
    /// Is disabled or hidden for a moment, and gets the keyboard back then.
    QPointer<QQuickItem> waiting;
    /// The keyboard's place has the ring, or had it until it was disabled.
    bool ring = false;
    QMetaObject::Connection vanishing;
    QMetaObject::Connection returning;
};
