#pragma once

#include <QDBusServiceWatcher>
#include <QIcon>
#include <functional>
#include <memory>
#include <vector>

class QPlatformMenu;
class QPlatformMenuItem;
class QPlatformSystemTrayIcon;

/// The program's icon in the desktop's tray, with a menu. It appears as soon as the desktop has a tray, which
/// may be some time after the login, and again after the panel has restarted.
class TrayIcon : public QObject {
    Q_OBJECT
public:
    /// An entry without a title is a separator.
    struct Entry {
        QString title;
        std::function<void()> chosen;
    };

    /// The name of the tray's service on the session bus.
    static constexpr auto panelService = "org.kde.StatusNotifierWatcher";

    TrayIcon(QIcon icon, QString title);
    ~TrayIcon() override;

    void setMenu(std::vector<Entry> entries);
    /// Whether the desktop currently has a tray.
    bool isShown() const;

Q_SIGNALS:
    /// Emitted when the icon is clicked. The program may now bring a window to the front.
    void activated();

private:
    void appear();
    void fillMenu();

    QIcon icon;
    QString title;
    std::vector<Entry> entries;
    QDBusServiceWatcher panel;
    std::unique_ptr<QPlatformSystemTrayIcon> tray;
    std::unique_ptr<QPlatformMenu> menu;
    std::vector<std::unique_ptr<QPlatformMenuItem>> items;
};
