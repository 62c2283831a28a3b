#pragma once

#include "Task.h"

#include <QKeySequence>
#include <QObject>

/// A combination of keys that the desktop itself watches for this program. The person may choose others in
/// the desktop's settings.
class WatchedKeys : public QObject, public std::enable_shared_from_this<WatchedKeys> {
    Q_OBJECT
public:
    /// In the way of the desktop that runs.
    static std::shared_ptr<WatchedKeys> make();

    /// False when the person refuses, other keys hold them, or the desktop has nothing like that.
    virtual Task<bool> begin(QKeyCombination keys, QString title) = 0;
    bool isBound() const { return bound; }

Q_SIGNALS:
    void pressed();

protected:
    bool bound = false;
};
