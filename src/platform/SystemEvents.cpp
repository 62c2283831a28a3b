#include "SystemEvents.h"

#include <gio/gio.h>

namespace {

void watchSleep(GDBusConnection* bus, SystemEvents* events) {
    g_dbus_connection_signal_subscribe(
        bus, "org.freedesktop.login1", "org.freedesktop.login1.Manager", "PrepareForSleep",
        "/org/freedesktop/login1", nullptr, G_DBUS_SIGNAL_FLAGS_NONE,
        [](auto, auto, auto, auto, auto, GVariant* parameters, gpointer events) {
            gboolean begins = true;
            g_variant_get(parameters, "(b)", &begins);
            if (!begins)
                Q_EMIT static_cast<SystemEvents*>(events)->woke();
        },
        events, nullptr);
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
    g_bus_get(
        G_BUS_TYPE_SYSTEM, nullptr,
        [](GObject*, GAsyncResult* result, gpointer events) {
            auto* const bus = g_bus_get_finish(result, nullptr);
            if (!bus)
                return;
            // GIO would end the program together with the bus.
            g_dbus_connection_set_exit_on_close(bus, false);
            watchSleep(bus, static_cast<SystemEvents*>(events));
        },
        this);
}

#include "moc_SystemEvents.cpp"
