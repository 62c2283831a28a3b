#pragma once

#include <QAbstractNativeEventFilter>
#include <QProperty>

/// Provides whether transparent parts of a window show the desktop. An X11 session without a compositing
/// manager paints them black, and a manager can start or end at any time.
class Compositor : QAbstractNativeEventFilter {
public:
    static Compositor& shared();

    QProperty<bool> running{true};

private:
    Compositor();
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

    unsigned selection = 0;
    int selectionEvent = 0;
};
