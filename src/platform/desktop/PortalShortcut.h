#pragma once

#include "DesktopShortcut.h"
#include "SharedPromise.h"

#include <QDBusConnection>
#include <QDBusObjectPath>

/// A global shortcut through org.freedesktop.portal.GlobalShortcuts.
class PortalShortcut final : public DesktopShortcut {
    Q_OBJECT
public:
    PortalShortcut();
    ~PortalShortcut() override;

    Task<bool> begin(QKeyCombination keys, QString title) override;

private Q_SLOTS:
    void handleResponse(uint response, const QVariantMap& results);
    void handlePress(const QDBusObjectPath& session, const QString& id, qulonglong time,
                     const QVariantMap& options);

private:
    Task<std::optional<QVariantMap>> callPortal(QString method, QVariantList arguments, QVariantMap options);

    QDBusConnection bus;
    QString path;
    SharedPromise<std::optional<QVariantMap>> response;
};
