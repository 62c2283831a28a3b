#pragma once

#include <QAbstractNativeEventFilter>
#include <QTimer>

/// Applies the desktop's scale when it changes. Qt 6.4 reads `Xft.dpi` only at start, but some desktops, such
/// as KDE, announce the new scale only there. On GNOME, each screen can have a scale of its own.
class ScreenScale final : QAbstractNativeEventFilter {
public:
    ScreenScale();

private:
    void update();
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

    quint32 resources = 0;
    quint32 panels = 0;
    QTimer timeoutTimer;
};
