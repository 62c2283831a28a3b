#pragma once

#include <QAbstractNativeEventFilter>
#include <QProperty>

/// Tells whether the desktop shows through the transparent parts of a window. An X11 session without a
/// compositing manager paints them black; one can come and go at any time.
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
