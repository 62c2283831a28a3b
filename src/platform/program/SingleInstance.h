#pragma once

#include <QDBusConnection>
#include <QStringList>
#include <functional>
#include <memory>
#include <vector>

/// Makes sure that the program runs only once in a desktop session. Later starts pass their addresses to the
/// running program and end. Without a session bus, every start runs.
class SingleInstance {
public:
    explicit SingleInstance(QDBusConnection bus = QDBusConnection::sessionBus());
    ~SingleInstance();

    /// Returns whether this start should continue. Otherwise, the running program has come to the front,
    /// opened the addresses or executed the action. It ignores hidden starts without addresses.
    bool begin(const QStringList& addresses, bool hidden = false, const QString& action = {});

    /// From now on, handles the requests of later starts, beginning with those that are already waiting.
    void serve();

    /// Called from the event loop for requests of later starts. The program may then bring a window to the
    /// front.
    std::function<void()> activate;
    /// The addresses are passed on unchanged, because a signature may cover each of their characters.
    std::function<void(const QStringList&)> open;
    std::function<void(const QString& action, const QStringList& addresses)> act;

private:
    class Application;

    void runWhenServing(std::function<void()> request);

    QDBusConnection bus;
    std::unique_ptr<Application> application;
    bool isServing = false;
    std::vector<std::function<void()>> waiting;
};
