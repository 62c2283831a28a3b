#pragma once

#include "Observed.h"

#include <QSize>
#include <QWindow>
#include <QtQml/qqmlregistration.h>

/// How a window stands on the desktop, which decides about its frame.
class WindowPlacement : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QWindow*, window)
    /// What the window's screen has for windows, without panels.
    DERIVED(QSize, room)
    /// Not maximised, in full screen or tiled.
    DERIVED(bool, floating)
    /// The desktop can be seen through the window's corners.
    DERIVED(bool, translucent)

public:
    explicit WindowPlacement(QObject* parent = nullptr);

private:
    void follow(QWindow* window);
    void followScreen();
    void measure();

    QMetaObject::Connection screenChange;
    QPropertyNotifier windowChange;
};
