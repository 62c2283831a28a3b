#include "SoundServer.h"

#include "Clock.h"
#include "LibraryFunction.h"
#include "MediaFailure.h"

#include <pulse/context.h>
#include <pulse/introspect.h>
#include <pulse/subscribe.h>
#include <pulse/thread-mainloop.h>

namespace {

/// The functions of PulseAudio's client library that the program calls, without the prefix "pa_".
#define PULSE_FUNCTIONS(function)                                                                            \
    function(context_connect);                                                                               \
    function(context_disconnect);                                                                            \
    function(context_get_server_info);                                                                       \
    function(context_get_sink_info_list);                                                                    \
    function(context_get_source_info_list);                                                                  \
    function(context_get_state);                                                                             \
    function(context_new);                                                                                   \
    function(context_set_default_sink);                                                                      \
    function(context_set_default_source);                                                                    \
    function(context_set_state_callback);                                                                    \
    function(context_set_subscribe_callback);                                                                \
    function(context_subscribe);                                                                             \
    function(context_unref);                                                                                 \
    function(operation_unref);                                                                               \
    function(threaded_mainloop_free);                                                                        \
    function(threaded_mainloop_get_api);                                                                     \
    function(threaded_mainloop_lock);                                                                        \
    function(threaded_mainloop_new);                                                                         \
    function(threaded_mainloop_start);                                                                       \
    function(threaded_mainloop_stop);                                                                        \
    function(threaded_mainloop_unlock)

struct Pulse {
#define DECLARE(name) decltype(&pa_##name) name
    PULSE_FUNCTIONS(DECLARE);
#undef DECLARE
};

const Pulse& pulse() {
    static const Pulse functions = [] {
        Pulse pulse;
#define RESOLVE(name) pulse.name = reinterpret_cast<decltype(pulse.name)>(functionOf("pulse", "pa_" #name))
        PULSE_FUNCTIONS(RESOLVE);
#undef RESOLVE
        return pulse;
    }();
    return functions;
}

} // namespace

/// The connection to the sound server. Its functions run on the worker or, as callbacks with the loop locked,
/// on the thread of the loop.
struct SoundServer::Connection {
    /// Can be called on any thread.
    EventHandler onEvent;
    Worker worker;
    pa_threaded_mainloop* loop = nullptr;
    pa_context* context = nullptr;
    SoundRoutes found;
    bool isReading = false;
    bool hasChanged = false;
    /// Choices that the server hasn't confirmed yet, in their order.
    std::vector<SharedPromise<bool>> chosen;

    void open();
    void close();
    void connect();
    void disconnect();
    void follow();
    void read();
    void finishReading();
    void confirm(bool done);
    void choose(const QByteArray& id, bool input, const SharedPromise<bool>& answer);
};

void SoundServer::Connection::open() {
    loop = pulse().threaded_mainloop_new();
    pulse().threaded_mainloop_start(loop);
    connect();
}

void SoundServer::Connection::close() {
    if (!loop)
        return;
    disconnect();
    pulse().threaded_mainloop_stop(loop);
    pulse().threaded_mainloop_free(loop);
}

void SoundServer::Connection::connect() {
    if (!loop)
        return;
    disconnect();
    pulse().threaded_mainloop_lock(loop);
    context = pulse().context_new(pulse().threaded_mainloop_get_api(loop), "Vyn OS");
    pulse().context_set_state_callback(
        context, [](pa_context*, void* connection) { static_cast<Connection*>(connection)->follow(); }, this);
    // The callback also reports failures.
    pulse().context_connect(context, nullptr, PA_CONTEXT_NOAUTOSPAWN, nullptr);
    pulse().threaded_mainloop_unlock(loop);
}

void SoundServer::Connection::disconnect() {
    if (!context)
        return;
    pulse().threaded_mainloop_lock(loop);
    pulse().context_set_state_callback(context, nullptr, nullptr);
    pulse().context_disconnect(context);
    pulse().context_unref(std::exchange(context, nullptr));
    isReading = hasChanged = false;
    while (!chosen.empty())
        confirm(false);
    pulse().threaded_mainloop_unlock(loop);
}

void SoundServer::Connection::follow() {
    const auto state = pulse().context_get_state(context);
    if (state == PA_CONTEXT_READY) {
        pulse().context_set_subscribe_callback(
            context,
            [](pa_context*, pa_subscription_event_type_t, uint32_t, void* connection) {
                static_cast<Connection*>(connection)->read();
            },
            this);
        constexpr auto devices = pa_subscription_mask_t(
            PA_SUBSCRIPTION_MASK_SINK | PA_SUBSCRIPTION_MASK_SOURCE | PA_SUBSCRIPTION_MASK_SERVER);
        pulse().operation_unref(pulse().context_subscribe(context, devices, nullptr, nullptr));
        read();
    } else if (state == PA_CONTEXT_FAILED || state == PA_CONTEXT_TERMINATED) {
        onEvent({});
    }
}

/// The server answers in the order of the requests, so everything has arrived with the last answer.
void SoundServer::Connection::read() {
    hasChanged = std::exchange(isReading, true);
    if (hasChanged)
        return;
    found = {};
    const auto release = [](pa_operation* operation) {
        if (operation)
            pulse().operation_unref(operation);
    };
    release(pulse().context_get_source_info_list(
        context,
        [](pa_context*, const pa_source_info* source, int, void* connection) {
            // Skip monitors, which record what the loudspeakers play.
            if (source && source->monitor_of_sink == PA_INVALID_INDEX)
                static_cast<Connection*>(connection)
                    ->found.inputs.push_back({.id = QString::fromUtf8(source->name),
                                              .name = QString::fromUtf8(source->description)});
        },
        this));
    release(pulse().context_get_sink_info_list(
        context,
        [](pa_context*, const pa_sink_info* sink, int, void* connection) {
            if (sink)
                static_cast<Connection*>(connection)
                    ->found.outputs.push_back(
                        {.id = QString::fromUtf8(sink->name), .name = QString::fromUtf8(sink->description)});
        },
        this));
    release(pulse().context_get_server_info(
        context,
        [](pa_context*, const pa_server_info* server, void* connection) {
            auto& self = *static_cast<Connection*>(connection);
            if (server) {
                self.found.input = QString::fromUtf8(server->default_source_name);
                self.found.output = QString::fromUtf8(server->default_sink_name);
            }
            self.finishReading();
        },
        this));
}

void SoundServer::Connection::finishReading() {
    isReading = false;
    if (std::exchange(hasChanged, false))
        return read();
    const auto drop = [](QString& id, const std::vector<SoundRoute>& routes) {
        if (std::ranges::find(routes, id, &SoundRoute::id) == routes.end())
            id.clear();
    };
    drop(found.input, found.inputs);
    drop(found.output, found.outputs);
    onEvent(found);
}

void SoundServer::Connection::choose(const QByteArray& id, bool input, const SharedPromise<bool>& answer) {
    if (!loop)
        return onMain([answer] { answer.resolve(false); });
    const pa_context_success_cb_t confirmed = [](pa_context*, int success, void* connection) {
        static_cast<Connection*>(connection)->confirm(success);
    };
    pulse().threaded_mainloop_lock(loop);
    chosen.push_back(answer);
    const auto set = input ? pulse().context_set_default_source : pulse().context_set_default_sink;
    auto* const operation = context ? set(context, id.constData(), confirmed, this) : nullptr;
    if (operation)
        pulse().operation_unref(operation);
    else
        confirm(false);
    pulse().threaded_mainloop_unlock(loop);
}

void SoundServer::Connection::confirm(bool done) {
    onMain([answer = chosen.front(), done] { answer.resolve(done); });
    chosen.erase(chosen.begin());
}

SoundServer::SoundServer(EventHandler onEvent)
    : connection(std::make_shared<Connection>())
    , onEvent(std::move(onEvent))
    , receiver(std::make_shared<SoundServer*>(this)) {
    connection->onEvent = [receiver = receiver](std::optional<SoundRoutes> routes) {
        onMain([receiver, routes = std::move(routes)] {
            if (*receiver)
                (*receiver)->receive(routes);
        });
    };
    connection->worker.post([connection = connection.get()] {
        try {
            connection->open();
        } catch (const MediaFailure&) {
            connection->onEvent({});
        }
    });
}

SoundServer::~SoundServer() {
    *receiver = nullptr;
    QThreadPool::globalInstance()->start([connection = std::move(connection)] {
        connection->worker.finish();
        connection->close();
    });
}

void SoundServer::receive(const std::optional<SoundRoutes>& routes) {
    // Try again, because the server may come back.
    if (!routes && !retrying)
        retrying = scope.start([this]() -> Task<> {
            co_await sleepFor(2s);
            connection->worker.post([connection = connection.get()] { connection->connect(); });
        });
    onEvent(routes);
}

Task<> SoundServer::choose(QString id, bool input) {
    return choose(connection, std::move(id), input);
}

Task<> SoundServer::choose(std::shared_ptr<Connection> connection, QString id, bool input) {
    const SharedPromise<bool> answer;
    connection->worker.post([connection = connection.get(), id = id.toUtf8(), input, answer] {
        connection->choose(id, input, answer);
    });
    if (!co_await answer)
        throw MediaFailure(QStringLiteral("The sound server doesn’t switch to this device."));
}
