#pragma once

#include "Task.h"

#include <QKeySequence>
#include <QObject>

/// A global shortcut that the desktop itself watches for this program. The person can change its keys in the
/// desktop's settings.
class DesktopShortcut : public QObject, public std::enable_shared_from_this<DesktopShortcut> {
    Q_OBJECT
public:
    /// Creates the kind that the current desktop supports.
    static std::shared_ptr<DesktopShortcut> make();

    /// Returns false if the person refuses, if the keys are in use, or if the desktop doesn't support global
    /// shortcuts.
    virtual Task<bool> begin(QKeyCombination keys, QString title) = 0;
    bool isBound() const { return bound; }

Q_SIGNALS:
    void pressed();

protected:
    bool bound = false;
};
