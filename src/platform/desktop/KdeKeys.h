#pragma once

#include "WatchedKeys.h"

#include <QDBusConnection>

/// Keys that KDE watches, as for its own programs.
class KdeKeys final : public WatchedKeys {
    Q_OBJECT
public:
    KdeKeys();
    ~KdeKeys() override;

    Task<bool> begin(QKeyCombination keys, QString title) override;

private Q_SLOTS:
    void takePress(const QString& program, const QString& action);

private:
    QDBusConnection bus;
    /// The names of the program and the action, for KDE and then for the person.
    QStringList action;
};
