#pragma once

#include <QAbstractNativeEventFilter>
#include <QTimer>

/// Takes over the desktop's scale when it changes. Qt reads it at start, and later hears of it only by a way
/// that not all desktops go.
class ScreenScale final : QAbstractNativeEventFilter {
public:
    ScreenScale();

private:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
    void take();

    quint32 resources = 0;
    QTimer patience;
};
