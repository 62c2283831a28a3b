#include "DesktopAppearance.h"

#include "ProgramLocale.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QGuiApplication>
#include <QStyleHints>
#include <gio/gio.h>

namespace {

constexpr auto service = "org.freedesktop.portal.Desktop";
constexpr auto path = "/org/freedesktop/portal/desktop";
constexpr auto settings = "org.freedesktop.portal.Settings";
constexpr auto appearance = "org.freedesktop.appearance";

/// The portal and GSettings use the same numbers.
enum Scheme : uint { NoPreference, PreferDark, PreferLight };

/// If several desktops are installed, the portal returns several groups with the same name. The running
/// desktop's comes first, so its values take precedence.
QVariantMap valuesIn(const QDBusArgument& groups) {
    QVariantMap values;
    if (groups.currentType() != QDBusArgument::MapType)
        return values;
    groups.beginMap();
    while (!groups.atEnd()) {
        QString name;
        QVariantMap group;
        groups.beginMapEntry();
        groups >> name >> group;
        groups.endMapEntry();
        if (name != appearance)
            continue;
        group.insert(values);
        values = std::move(group);
    }
    groups.endMap();
    return values;
}

} // namespace

/// A GSettings schema, as used by GNOME and related desktops. If it isn't installed, all values are absent.
class DesktopAppearance::StoredSettings {
public:
    StoredSettings(const char* group, DesktopAppearance* owner) {
        auto* source = g_settings_schema_source_get_default();
        schema = source ? g_settings_schema_source_lookup(source, group, true) : nullptr;
        if (!schema)
            return;
        values = g_settings_new_full(schema, nullptr, nullptr);
        g_signal_connect_swapped(values, "changed",
                                 G_CALLBACK(+[](DesktopAppearance* owner) { owner->decide(); }), owner);
    }
    ~StoredSettings() {
        if (!schema)
            return;
        g_object_unref(values);
        g_settings_schema_unref(schema);
    }
    StoredSettings(const StoredSettings&) = delete;
    StoredSettings& operator=(const StoredSettings&) = delete;

    // GSettings ends the program if a key that doesn't exist is read.
    bool has(const char* key) const { return schema && g_settings_schema_has_key(schema, key); }
    bool flag(const char* key, bool otherwise) const {
        return has(key) ? g_settings_get_boolean(values, key) : otherwise;
    }
    uint choice(const char* key) const { return has(key) ? g_settings_get_enum(values, key) : 0; }
    QString text(const char* key) const {
        if (!has(key))
            return {};
        const std::unique_ptr<char, decltype(&g_free)> text(g_settings_get_string(values, key), &g_free);
        return QString::fromUtf8(text.get());
    }

    /// Returns the value if the person has changed it, otherwise an empty text.
    QString changed(const char* key) const {
        if (!has(key))
            return {};
        auto* const value = g_settings_get_user_value(values, key);
        if (!value)
            return {};
        g_variant_unref(value);
        return text(key);
    }

private:
    GSettingsSchema* schema = nullptr;
    GSettings* values = nullptr;
};

DesktopAppearance::DesktopAppearance(QObject* parent)
    : QObject(parent) {
    // The program draws its own text cursors. Qt's are never visible, but would still repaint the whole
    // window at each blink.
    cursorFlashTime = QGuiApplication::styleHints()->cursorFlashTime();
    QGuiApplication::styleHints()->setCursorFlashTime(0);
    QDBusConnection::sessionBus().connect(service, path, settings, "SettingChanged", {appearance}, QString(),
                                          this, SLOT(askPortal()));
    askPortal();
}

DesktopAppearance::~DesktopAppearance() = default;

void DesktopAppearance::askPortal() {
    auto request = QDBusMessage::createMethodCall(service, path, settings, "ReadAll");
    request << QStringList(appearance);
    auto* watcher = new QDBusPendingCallWatcher(QDBusConnection::sessionBus().asyncCall(request), this);
    connect(watcher, &QDBusPendingCallWatcher::finished, this, [this, watcher] {
        watcher->deleteLater();
        if (!watcher->isError()) {
            const auto values = valuesIn(watcher->reply().arguments().value(0).value<QDBusArgument>());
            portalScheme = values.value("color-scheme").toUInt();
            portalContrast = values.value("contrast").toUInt();
        }
        if (!interface) {
            // Opened only now, because this takes some milliseconds on the main thread.
            interface = std::make_unique<StoredSettings>("org.gnome.desktop.interface", this);
            accessibility = std::make_unique<StoredSettings>("org.gnome.desktop.a11y.interface", this);
        }
        decide();
    });
}

void DesktopAppearance::decide() {
    const auto scheme = portalScheme != NoPreference ? portalScheme : interface->choice("color-scheme");
    const bool darkTheme = interface->text("gtk-theme").endsWith("-dark", Qt::CaseInsensitive);
    dark = scheme == PreferDark || (scheme == NoPreference && darkTheme);
    moreContrast = portalContrast == 1 || accessibility->flag("high-contrast", false);
    const auto hours = interface->changed("clock-format");
    chooseHours(hours == u"24h"   ? HourCycle::TwentyFour
                : hours == u"12h" ? HourCycle::TwiceTwelve
                                  : HourCycle::OfLocale);
    reducedMotion = !interface->flag("enable-animations", true);
}

#include "moc_DesktopAppearance.cpp"
