#include "SystemPermissions.h"

#include "DesktopNotifications.h"
#include "WaylandDesktop.h"

#include <QDir>
#include <QGuiApplication>
#include <QProcess>
#include <QStandardPaths>
#include <gio/gio.h>

namespace {

using SystemPermissions::State;

/// One working device is enough. The devices aren't opened, because that would turn on a camera.
State devicesIn(const QString& folder, const QString& pattern) {
    const auto devices = QDir(folder).entryInfoList({pattern}, QDir::System | QDir::Files);
    if (devices.isEmpty())
        return State::unknown;
    const bool works = std::ranges::any_of(
        devices, [](const QFileInfo& device) { return device.isReadable() && device.isWritable(); });
    return works ? State::allowed : State::refused;
}

/// Whether the person has turned off the notifications of this program in GNOME's settings.
bool isSilenced() {
    auto* const source = g_settings_schema_source_get_default();
    const std::unique_ptr<GSettingsSchema, decltype(&g_settings_schema_unref)> schema(
        source ? g_settings_schema_source_lookup(source, "org.gnome.desktop.notifications.application", true)
               : nullptr,
        &g_settings_schema_unref);
    if (!schema || !g_settings_schema_has_key(schema.get(), "enable"))
        return false;
    const auto path =
        "/org/gnome/desktop/notifications/application/" + QGuiApplication::desktopFileName().toUtf8() + '/';
    const std::unique_ptr<GSettings, decltype(&g_object_unref)> settings(
        g_settings_new_full(schema.get(), nullptr, path.constData()), &g_object_unref);
    return !g_settings_get_boolean(settings.get(), "enable");
}

/// Returns the program and its arguments, or nothing if the desktop has no such page.
QStringList commandOf(SystemSettings::Page page) {
    using enum SystemSettings::Page;
    const auto desktops = qEnvironmentVariable("XDG_CURRENT_DESKTOP").split(':');
    if (desktops.contains("GNOME"))
        return {"gnome-control-center", page == camera       ? "camera"
                                        : page == microphone ? "microphone"
                                                             : "notifications"};
    if (desktops.contains("KDE") && page == notifications)
        return {"systemsettings", "kcm_notifications"};
    return {};
}

} // namespace

State SystemPermissions::reading(const QStringList& folders) {
    auto state = State::unknown;
    for (const auto& folder : folders) {
        const QFileInfo info(folder);
        if (!info.exists())
            continue;
        if (!info.isReadable() || !info.isExecutable())
            return State::refused;
        state = State::allowed;
    }
    return state;
}

State SystemPermissions::camera(const QString& devices) {
    return devicesIn(devices, "video*");
}

State SystemPermissions::microphone(const QString& devices) {
    // The names of capture devices end in "c".
    return devicesIn(devices, "pcm*c");
}

State SystemPermissions::screenCapture() {
    return QGuiApplication::platformName() == u"xcb" && !isWaylandDesktop() ? State::allowed : State::unknown;
}

Task<State> SystemPermissions::notifications() {
    const bool shown = co_await DesktopNotifications::shared().areShown();
    co_return shown && !isSilenced() ? State::allowed : State::refused;
}

bool SystemSettings::has(Page page) {
    const auto command = commandOf(page);
    return !command.isEmpty() && !QStandardPaths::findExecutable(command.first()).isEmpty();
}

void SystemSettings::open(Page page) {
    if (auto command = commandOf(page); !command.isEmpty()) {
        const auto program = command.takeFirst();
        QProcess::startDetached(program, command);
    }
}
