#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>

class QKeyEvent;

/// Keeps the focus at a sensible place for people who use the keyboard only. The focus ring is restored when
/// they return to the window, and after a button was disabled for a moment. The focused item is scrolled into
/// view, and if it disappears, the item next to it gets the focus. Shift+F10 works as the Menu key, which
/// many keyboards lack.
class KeyboardNavigation : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickWindow* window MEMBER window WRITE setWindow REQUIRED)

public:
    using QObject::QObject;

    /// Moves the focus by Tab from an item that is no tab stop, such as a page that has just opened.
    Q_INVOKABLE void moveFocus(bool forward);

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void setWindow(QQuickWindow* newWindow);
    bool pressMenuKey(QKeyEvent& key);
    void restoreFocusRing();
    void follow();
    void leaveHiddenItem();

    QPointer<QQuickWindow> window;
    /// The item that had the focus ring when the person left the window.
    QPointer<QQuickItem> itemWithFocusRing;
    /// An item that is disabled or hidden for a moment, and gets the focus back afterwards.
    QPointer<QQuickItem> waiting;
    /// The focused item has the focus ring, or had it until it was disabled.
    bool ring = false;
    QMetaObject::Connection vanishing;
    QMetaObject::Connection returning;
};
