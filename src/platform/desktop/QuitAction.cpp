#include "QuitAction.h"

#include "X11.h"

#include <QGuiApplication>
#include <QPlatformSurfaceEvent>
#include <QWindow>
#include <gio/gio.h>

namespace {

constexpr std::string_view path = "/com/vyn/VynOS";

/// Announces the address of the program's actions in properties of each new window, like GTK does.
class ActionAddress final : public QObject {
public:
    ActionAddress(std::string_view busName, QObject* parent)
        : QObject(parent)
        , busName(busName) {}

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        if (event->type() != QEvent::PlatformSurface ||
            static_cast<QPlatformSurfaceEvent*>(event)->surfaceEventType() !=
                QPlatformSurfaceEvent::SurfaceCreated)
            return false;
        const auto* const window = qobject_cast<QWindow*>(receiver);
        if (!window || !window->isTopLevel() || !X11::connection())
            return false;
        const auto tell = [id = xcb_window_t(window->winId())](std::string_view name,
                                                               std::string_view value) {
            xcb_change_property(X11::connection(), XCB_PROP_MODE_REPLACE, id, X11::atom(name),
                                X11::atom("UTF8_STRING"), 8, uint32_t(value.size()), value.data());
        };
        tell("_GTK_UNIQUE_BUS_NAME", busName);
        tell("_GTK_APPLICATION_OBJECT_PATH", path);
        // Set this property last: GNOME reads the others when it appears.
        tell("_GTK_APPLICATION_ID", QGuiApplication::desktopFileName().toStdString());
        return false;
    }

    const std::string busName;
};

} // namespace

void exportQuitAction() {
    auto* const bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
    if (!bus)
        return;
    // By default, GIO ends the program when the connection to the bus closes.
    g_dbus_connection_set_exit_on_close(bus, false);
    g_autoptr(GSimpleAction) quit = g_simple_action_new("quit", nullptr);
    g_signal_connect(quit, "activate", G_CALLBACK(+[] { QCoreApplication::quit(); }), nullptr);
    g_autoptr(GSimpleActionGroup) actions = g_simple_action_group_new();
    g_action_map_add_action(G_ACTION_MAP(actions), G_ACTION(quit));
    g_dbus_connection_export_action_group(bus, path.data(), G_ACTION_GROUP(actions), nullptr);
    qApp->installEventFilter(new ActionAddress(g_dbus_connection_get_unique_name(bus), qApp));
}
