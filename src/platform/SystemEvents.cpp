#include "SystemEvents.h"

#include <gio/gio.h>
#include <memory>

namespace {

void watchSleep(GDBusConnection* bus, SystemEvents* events) {
    g_dbus_connection_signal_subscribe(
        bus, "org.freedesktop.login1", "org.freedesktop.login1.Manager", "PrepareForSleep",
        "/org/freedesktop/login1", nullptr, G_DBUS_SIGNAL_FLAGS_NONE,
        [](auto, auto, auto, auto, auto, GVariant* parameters, gpointer events) {
            gboolean begins = true;
            g_variant_get(parameters, "(b)", &begins);
            if (begins)
                Q_EMIT static_cast<SystemEvents*>(events)->left();
            else
                Q_EMIT static_cast<SystemEvents*>(events)->woke();
        },
        events, nullptr);
}

void watchScreen(GDBusConnection* bus, SystemEvents* events) {
    // Desktops have agreed on the signal, not on its name.
    for (const char* screenSaver : {"org.freedesktop.ScreenSaver", "org.gnome.ScreenSaver"})
        g_dbus_connection_signal_subscribe(
            bus, nullptr, screenSaver, "ActiveChanged", nullptr, nullptr, G_DBUS_SIGNAL_FLAGS_NONE,
            [](auto, auto, auto, auto, auto, GVariant* parameters, gpointer events) {
                gboolean isActive = false;
                if (g_variant_is_of_type(parameters, G_VARIANT_TYPE("(b)")))
                    g_variant_get(parameters, "(b)", &isActive);
                if (isActive)
                    Q_EMIT static_cast<SystemEvents*>(events)->left();
            },
            events, nullptr);
}

/// Calls back once the bus is there.
void connectTo(GBusType type, SystemEvents* events,
               void (*watch)(GDBusConnection* bus, SystemEvents* events)) {
    struct Call {
        SystemEvents* events;
        decltype(watch) watch;
    };
    g_bus_get(
        type, nullptr,
        [](GObject*, GAsyncResult* result, gpointer data) {
            const std::unique_ptr<Call> call(static_cast<Call*>(data));
            auto* const bus = g_bus_get_finish(result, nullptr);
            if (!bus)
                return;
            // GIO would end the program together with the bus.
            g_dbus_connection_set_exit_on_close(bus, false);
            call->watch(bus, call->events);
        },
        new Call{events, watch});
}

void watchNetwork(SystemEvents* events) {
    const auto changed = +[](GNetworkMonitor*, gboolean available, SystemEvents* events) {
        Q_EMIT events->networkChanged(available);
    };
    g_signal_connect(g_network_monitor_get_default(), "network-changed", G_CALLBACK(changed), events);
}

} // namespace

SystemEvents& SystemEvents::shared() {
    static SystemEvents events;
    return events;
}

SystemEvents::SystemEvents() {
    watchNetwork(this);
    connectTo(G_BUS_TYPE_SYSTEM, this, watchSleep);
    connectTo(G_BUS_TYPE_SESSION, this, watchScreen);
}

#include "moc_SystemEvents.cpp"
