#pragma once

#include <QDBusServiceWatcher>
#include <QIcon>
#include <functional>
#include <memory>
#include <vector>

class QPlatformMenu;
class QPlatformMenuItem;
class QPlatformSystemTrayIcon;

/// The program's icon among those of the desktop's panel, with a menu. It shows as soon as the desktop has a
/// place for it, which may come late at a login, and again after a panel that started anew.
class TrayIcon : public QObject {
    Q_OBJECT
public:
    /// One without a title is a line between others.
    struct Entry {
        QString title;
        std::function<void()> chosen;
    };

    /// Has the desktop's place for such icons, on the session bus.
    static constexpr auto panelService = "org.kde.StatusNotifierWatcher";

    TrayIcon(QIcon icon, QString title);
    ~TrayIcon() override;

    void setMenu(std::vector<Entry> entries);
    /// Whether the desktop has a place for it now.
    bool isShown() const;

Q_SIGNALS:
    /// It was clicked. A window can come to the front by itself now.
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
