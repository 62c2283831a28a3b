#include "SystemEvents.h"

#include <QAbstractNativeEventFilter>
#include <QGuiApplication>
#include <gio/gio.h>
#include <memory>
#include <xcb/screensaver.h>

namespace {

void watchSleep(GDBusConnection* bus, SystemEvents* events) {
    g_dbus_connection_signal_subscribe(
        bus, "org.freedesktop.login1", "org.freedesktop.login1.Manager", "PrepareForSleep",
        "/org/freedesktop/login1", nullptr, G_DBUS_SIGNAL_FLAGS_NONE,
        [](auto, auto, auto, auto, auto, GVariant* parameters, gpointer events) {
            gboolean begins = true;
            g_variant_get(parameters, "(b)", &begins);
            if (begins)
                Q_EMIT static_cast<SystemEvents*>(events)->userLeft();
            else
                Q_EMIT static_cast<SystemEvents*>(events)->resumed();
        },
        events, nullptr);
}

void readSession(GVariant* values, SystemEvents* events) {
    gboolean value = false;
    if (g_variant_lookup(values, "LockedHint", "b", &value))
        events->setAway("locked", value);
    // In an inactive session, another user has the screen.
    if (g_variant_lookup(values, "Active", "b", &value))
        events->setAway("inactive", !value);
}

void handleSessionSignal(GDBusConnection*, const char*, const char*, const char*, const char* signal,
                         GVariant* parameters, gpointer events) {
    // This signal asks the desktop to lock the screen. Some desktops don't report when they have done so.
    if (g_str_equal(signal, "Lock"))
        Q_EMIT static_cast<SystemEvents*>(events)->userLeft();
    if (!g_str_equal(signal, "PropertiesChanged") ||
        !g_variant_is_of_type(parameters, G_VARIANT_TYPE("(sa{sv}as)")))
        return;
    g_autoptr(GVariant) changed = g_variant_get_child_value(parameters, 1);
    readSession(changed, static_cast<SystemEvents*>(events));
}

/// Watches the person's graphical session, even if the desktop has started the program outside of it.
void watchSession(GDBusConnection* bus, SystemEvents* events) {
    g_dbus_connection_call(
        bus, "org.freedesktop.login1", "/org/freedesktop/login1/user/self", "org.freedesktop.DBus.Properties",
        "Get", g_variant_new("(ss)", "org.freedesktop.login1.User", "Display"), G_VARIANT_TYPE("(v)"),
        G_DBUS_CALL_FLAGS_NONE, -1, nullptr,
        [](GObject* bus, GAsyncResult* result, gpointer events) {
            g_autoptr(GVariant) reply =
                g_dbus_connection_call_finish(G_DBUS_CONNECTION(bus), result, nullptr);
            g_autoptr(GVariant) session = nullptr;
            if (reply)
                g_variant_get(reply, "(v)", &session);
            if (!session || !g_variant_is_of_type(session, G_VARIANT_TYPE("(so)")))
                return;
            const char* path = nullptr;
            g_variant_get(session, "(&s&o)", nullptr, &path);
            g_dbus_connection_signal_subscribe(G_DBUS_CONNECTION(bus), "org.freedesktop.login1", nullptr,
                                               nullptr, path, nullptr, G_DBUS_SIGNAL_FLAGS_NONE,
                                               handleSessionSignal, events, nullptr);
            g_dbus_connection_call(
                G_DBUS_CONNECTION(bus), "org.freedesktop.login1", path, "org.freedesktop.DBus.Properties",
                "GetAll", g_variant_new("(s)", "org.freedesktop.login1.Session"), G_VARIANT_TYPE("(a{sv})"),
                G_DBUS_CALL_FLAGS_NONE, -1, nullptr,
                [](GObject* bus, GAsyncResult* result, gpointer events) {
                    g_autoptr(GVariant) reply =
                        g_dbus_connection_call_finish(G_DBUS_CONNECTION(bus), result, nullptr);
                    if (!reply)
                        return;
                    g_autoptr(GVariant) values = g_variant_get_child_value(reply, 0);
                    readSession(values, static_cast<SystemEvents*>(events));
                },
                events);
        },
        events);
}

void watchScreen(GDBusConnection* bus, SystemEvents* events) {
    // Each desktop has its own name for this interface, but they all end in ".ScreenSaver".
    g_dbus_connection_signal_subscribe(
        bus, nullptr, nullptr, "ActiveChanged", nullptr, nullptr, G_DBUS_SIGNAL_FLAGS_NONE,
        [](auto, auto, auto, const char* interface, auto, GVariant* parameters, gpointer events) {
            if (!g_str_has_suffix(interface, ".ScreenSaver") ||
                !g_variant_is_of_type(parameters, G_VARIANT_TYPE("(b)")))
                return;
            gboolean isActive = false;
            g_variant_get(parameters, "(b)", &isActive);
            static_cast<SystemEvents*>(events)->setAway(interface, isActive);
        },
        events, nullptr);
}

/// Watches whether the X server has turned the screen off, to save power or because a program asked for it.
class DarkScreen : public QAbstractNativeEventFilter {
public:
    explicit DarkScreen(SystemEvents* events)
        : events(events) {
        const auto* const x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
        auto* const server = x11 ? x11->connection() : nullptr;
        // Using an extension that the server doesn't have would close the connection.
        const auto* const extension = server ? xcb_get_extension_data(server, &xcb_screensaver_id) : nullptr;
        if (!extension || !extension->present)
            return;
        notice = extension->first_event + XCB_SCREENSAVER_NOTIFY;
        const auto root = xcb_setup_roots_iterator(xcb_get_setup(server)).data->root;
        xcb_screensaver_select_input(server, root, XCB_SCREENSAVER_EVENT_NOTIFY_MASK);
        xcb_flush(server);
        qGuiApp->installNativeEventFilter(this);
    }

    bool nativeEventFilter(const QByteArray&, void* message, qintptr*) override {
        const auto* const event = static_cast<xcb_screensaver_notify_event_t*>(message);
        if ((event->response_type & 0x7f) == notice)
            events->setAway("dark", event->state == XCB_SCREENSAVER_STATE_ON);
        return false;
    }

private:
    SystemEvents* events;
    int notice = -1;
};

/// Calls `watch` when the connection to the bus is open.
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
            // By default, GIO ends the program when the connection to the bus closes.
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

SystemEvents::SystemEvents()
    : userPresent(true) {
    watchNetwork(this);
    connectTo(G_BUS_TYPE_SYSTEM, this, watchSleep);
    connectTo(G_BUS_TYPE_SYSTEM, this, watchSession);
    connectTo(G_BUS_TYPE_SESSION, this, watchScreen);
    static const DarkScreen darkScreen(this);
}

void SystemEvents::setAway(const std::string& sign, bool isAway) {
    if (isAway)
        awaySigns.insert(sign);
    else
        awaySigns.erase(sign);
    update();
    if (isAway)
        Q_EMIT userLeft();
}

void SystemEvents::update() {
    userPresent = awaySigns.empty();
    if (userPresent)
        qApp->removeEventFilter(this);
    else
        qApp->installEventFilter(this);
}

bool SystemEvents::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::KeyPress || event->type() == QEvent::MouseButtonPress) {
        awaySigns.clear();
        update();
    }
    return false;
}

#include "moc_SystemEvents.cpp"
