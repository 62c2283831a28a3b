#pragma once

#include "Answer.h"

#include <QDBusConnection>
#include <QDBusObjectPath>
#include <QKeySequence>
#include <QObject>

/// A combination of keys that the desktop itself watches for this program, by way of
/// org.freedesktop.portal.GlobalShortcuts. The person may give it other keys there.
class HotKeySession : public QObject, public std::enable_shared_from_this<HotKeySession> {
    Q_OBJECT
public:
    HotKeySession();
    ~HotKeySession() override;

    /// False when the person refuses, or the desktop has nothing like that.
    Task<bool> begin(QKeyCombination keys, QString title);
    bool isBound() const { return bound; }

Q_SIGNALS:
    void pressed();

private Q_SLOTS:
    void takeResponse(uint response, const QVariantMap& results);
    void takePress(const QDBusObjectPath& session, const QString& id, qulonglong time,
                   const QVariantMap& options);

private:
    Task<std::optional<QVariantMap>> ask(QString method, QVariantList arguments, QVariantMap options);

    QDBusConnection bus;
    QString path;
    bool bound = false;
    Answer<std::optional<QVariantMap>> response;
};
