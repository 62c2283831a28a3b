#pragma once

#include "Task.h"

#include <QAbstractNativeEventFilter>
#include <QKeySequence>
#include <QObject>

class WatchedKeys;

/// A combination of keys that the program hears in whatever window the person types.
class HotKey : public QObject, QAbstractNativeEventFilter {
    Q_OBJECT
public:
    /// The key is a letter, a digit or the space bar. The title tells the person what it does, where the
    /// desktop asks for it.
    HotKey(QKeyCombination keys, QString title);
    ~HotKey() override;

    /// False when another program has these keys, or the desktop gives them to none.
    Task<bool> enable();
    void disable();

Q_SIGNALS:
    /// A window can come to the front by itself now.
    void pressed();

private:
    bool grab();
    void release();
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

    const QKeyCombination keys;
    const QString title;
    /// The key's number on this keyboard; 0 while it is not ours.
    quint8 code = 0;
    /// Where programs can't take keys for themselves.
    std::shared_ptr<WatchedKeys> watched;
};
