#pragma once

#include <QDBusConnection>
#include <QStringList>
#include <functional>
#include <memory>
#include <vector>

/// Lets the program run once in a desktop session. A later start hands its addresses to the running program
/// and ends. Without a session bus every start runs.
class SingleInstance {
public:
    explicit SingleInstance(QDBusConnection bus = QDBusConnection::sessionBus());
    ~SingleInstance();

    /// Whether this start is the one to run. If not, the running program has shown itself with the addresses;
    /// a start by the desktop itself, which shows no window, leaves it alone. A start for one of the
    /// program's actions has the running one do that, with these addresses.
    bool begin(const QStringList& addresses, bool hidden = false, const QString& action = {});

    /// From now on later starts get what they ask for. What they have asked for before comes first.
    void serve();

    /// What later starts ask for, from the event loop. A window can come to the front by itself then.
    std::function<void()> activate;
    /// The addresses are as they arrived: who sends one may have signed each of its characters.
    std::function<void(const QStringList&)> open;
    std::function<void(const QString& action, const QStringList& addresses)> act;

private:
    class Application;

    void take(std::function<void()> request);

    QDBusConnection bus;
    std::unique_ptr<Application> application;
    bool isServing = false;
    std::vector<std::function<void()>> waiting;
};
