#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>

/// Keeps the place of those who use a window by keys alone: the focus ring outlasts a look at another window,
/// what the keyboard reaches in a list comes into sight, and from what vanishes it goes on to what is next to
/// that.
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
    void comeBack();
    void follow();
    void leaveVanished();

    QPointer<QQuickWindow> window;
    /// What had the ring when the window was left.
    QPointer<QQuickItem> ringed;
    QMetaObject::Connection vanishing;
};
