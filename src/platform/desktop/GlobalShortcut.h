#pragma once

#include "Task.h"

#include <QAbstractNativeEventFilter>
#include <QKeySequence>
#include <QObject>

class DesktopShortcut;

/// A global shortcut, which also works while another program has the focus.
class GlobalShortcut : public QObject, QAbstractNativeEventFilter {
    Q_OBJECT
public:
    /// The key must be a letter, a digit or the space bar. The title describes the shortcut in the desktop's
    /// dialogs and settings.
    GlobalShortcut(QKeyCombination keys, QString title);
    ~GlobalShortcut() override;

    /// Returns false if another program uses these keys, or if the desktop doesn't support global shortcuts.
    Task<bool> enable();
    void disable();

Q_SIGNALS:
    /// Emitted when the keys are pressed. The program may now bring a window to the front.
    void pressed();

private:
    bool grab();
    void release();
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

    const QKeyCombination keys;
    const QString title;
    /// The keycode while the keys are grabbed on X11, otherwise 0.
    quint8 code = 0;
    /// For desktops on which programs can't grab keys.
    std::shared_ptr<DesktopShortcut> watched;
};
