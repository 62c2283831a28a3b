#pragma once

#include "Worker.h"

#include <QString>

struct pa_context;
struct pa_threaded_mainloop;

struct SoundRoute {
    QString id;
    /// For people.
    QString name;
    bool operator==(const SoundRoute&) const = default;
};

struct SoundRoutes {
    /// In the server's order.
    std::vector<SoundRoute> inputs;
    std::vector<SoundRoute> outputs;
    /// The ids of those that the person has chosen for the desktop; empty without one.
    QString input;
    QString output;
    bool operator==(const SoundRoutes&) const = default;
};

/// Follows what the desktop's sound server has: PulseAudio, or PipeWire in its place. It talks to it on
/// threads of its own.
class SoundServer {
public:
    /// Hears of each change, on the main thread; of none when the server can't be reached.
    using Tell = std::function<void(std::optional<SoundRoutes>)>;

    explicit SoundServer(Tell tell);
    /// Returns at once.
    ~SoundServer();
    SoundServer(const SoundServer&) = delete;

    /// Chooses for the desktop. Throws `MediaFailure`.
    Task<> choose(QString id, bool input);

private:
    struct Line;
    static Task<> choose(std::shared_ptr<Line> line, QString id, bool input);
    void receive(const std::optional<SoundRoutes>& routes);

    std::shared_ptr<Line> line;
    const Tell tell;
    const std::shared_ptr<SoundServer*> receiver;
    /// The next try to reach it.
    RunningTask retrying;
    TaskScope scope;
};
