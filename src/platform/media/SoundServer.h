#pragma once

#include "Worker.h"

#include <QString>

struct pa_context;
struct pa_threaded_mainloop;

struct SoundRoute {
    QString id;
    /// Shown to the person.
    QString name;
    bool operator==(const SoundRoute&) const = default;
};

struct SoundRoutes {
    /// In the server's order.
    std::vector<SoundRoute> inputs;
    std::vector<SoundRoute> outputs;
    /// The ids of the desktop's default devices, or empty if there are none.
    QString input;
    QString output;
    bool operator==(const SoundRoutes&) const = default;
};

/// Reports the devices of the desktop's sound server, PulseAudio or PipeWire. Communicates with it on other
/// threads.
class SoundServer {
public:
    /// Called on the main thread when something has changed, and without routes if the server can't be
    /// reached.
    using EventHandler = std::function<void(std::optional<SoundRoutes>)>;

    explicit SoundServer(EventHandler onEvent);
    /// Returns immediately.
    ~SoundServer();
    SoundServer(const SoundServer&) = delete;

    /// Changes the desktop's default device. Throws `MediaFailure`.
    Task<> choose(QString id, bool input);

private:
    struct Connection;
    static Task<> choose(std::shared_ptr<Connection> connection, QString id, bool input);
    void receive(const std::optional<SoundRoutes>& routes);

    std::shared_ptr<Connection> connection;
    const EventHandler onEvent;
    const std::shared_ptr<SoundServer*> receiver;
    /// The next attempt to connect.
    RunningTask retrying;
    TaskScope scope;
};
