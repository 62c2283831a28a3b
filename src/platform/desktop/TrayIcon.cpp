#include "TrayIcon.h"

#include "Activation.h"

#include <QDBusConnectionInterface>
#include <private/qguiapplication_p.h>
#include <qpa/qplatformmenu.h>
#include <qpa/qplatformsystemtrayicon.h>
#include <qpa/qplatformtheme.h>

TrayIcon::TrayIcon(QIcon icon, QString title)
    : icon(std::move(icon))
    , title(std::move(title))
    , panel(panelService, QDBusConnection::sessionBus(), QDBusServiceWatcher::WatchForRegistration) {
    connect(&panel, &QDBusServiceWatcher::serviceRegistered, this, &TrayIcon::appear);
    // Qt checks only once whether the desktop has a tray.
    if (QDBusConnection::sessionBus().isConnected() &&
        QDBusConnection::sessionBus().interface()->isServiceRegistered(panelService))
        appear();
}

TrayIcon::~TrayIcon() {
    if (tray)
        tray->cleanup();
}

void TrayIcon::appear() {
    // Qt itself adds the icon again when the panel has restarted.
    if (tray)
        return;
    tray.reset(QGuiApplicationPrivate::platformTheme()->createPlatformSystemTrayIcon());
    if (!tray)
        return;
    connect(tray.get(), &QPlatformSystemTrayIcon::activated, this,
            [this](QPlatformSystemTrayIcon::ActivationReason reason) {
                if (reason == QPlatformSystemTrayIcon::Context)
                    return;
                allowActivation();
                Q_EMIT activated();
            });
    tray->init();
    tray->updateIcon(icon);
    tray->updateToolTip(title);
    fillMenu();
}

bool TrayIcon::isShown() const {
    const auto* const desktop = QDBusConnection::sessionBus().interface();
    return tray && desktop && desktop->isServiceRegistered(panelService);
}

void TrayIcon::setMenu(std::vector<Entry> entries) {
    this->entries = std::move(entries);
    if (tray)
        fillMenu();
}

void TrayIcon::fillMenu() {
    // Change the existing menu, because some panels keep showing the old one when it is replaced.
    const bool isNew = !menu;
    if (isNew)
        menu.reset(tray->createMenu());
    for (const auto& item : items)
        menu->removeMenuItem(item.get());
    items.clear();
    for (const auto& entry : entries) {
        auto* const item = items.emplace_back(menu->createMenuItem()).get();
        item->setIsSeparator(entry.title.isEmpty());
        item->setText(entry.title);
        item->setVisible(true);
        item->setEnabled(true);
        connect(item, &QPlatformMenuItem::activated, this, [chosen = entry.chosen] {
            allowActivation();
            if (chosen)
                chosen();
        });
        menu->insertMenuItem(item, nullptr);
    }
    if (isNew)
        tray->updateMenu(menu.get());
}

#include "moc_TrayIcon.cpp"
