#include "SleepInhibitor.h"

#include "BusCall.h"
#include "Log.h"

#include <QDBusObjectPath>
#include <QGuiApplication>

namespace {

/// The flags of `Inhibit`, which are the same for GNOME's session manager and the portal.
enum Flag : uint { sleep = 4, idle = 8 };

struct Way {
    QString service;
    QString path;
    QString interface;
    QVariantList arguments;
    /// The method that ends the inhibition, with the result of `Inhibit` as its argument. Empty for the
    /// portal, which returns an object to close.
    QString release;

    QDBusMessage call(const QString& method) const {
        return QDBusMessage::createMethodCall(service, path, interface, method);
    }
};

/// The portal comes last: KDE's doesn't keep the screen on, and GNOME's has no effect for programs that were
/// started in a terminal.
std::vector<Way> inhibitorsFor(SleepInhibitor::Need need, const QString& reason) {
    const auto name = QGuiApplication::applicationDisplayName();
    const bool keepsScreen = need == SleepInhibitor::Need::screen;
    const uint flags = keepsScreen ? sleep | idle : sleep;
    const QString agreed =
        keepsScreen ? "org.freedesktop.ScreenSaver" : "org.freedesktop.PowerManagement.Inhibit";
    return {{"org.gnome.SessionManager",
             "/org/gnome/SessionManager",
             "org.gnome.SessionManager",
             {name, 0U, reason, flags},
             "Uninhibit"},
            {agreed, '/' + QString(agreed).replace('.', '/'), agreed, {name, reason}, "UnInhibit"},
            {"org.freedesktop.portal.Desktop",
             "/org/freedesktop/portal/desktop",
             "org.freedesktop.portal.Inhibit",
             {QString(), flags, QVariantMap{{"reason", reason}}}}};
}

/// Keeps the computer awake. Returns the D-Bus call that ends this, or nothing if the desktop doesn't support
/// it.
Task<std::optional<QDBusMessage>> begin(SleepInhibitor::Need need, QString reason) {
    const auto bus = QDBusConnection::sessionBus();
    for (const auto& way : inhibitorsFor(need, reason)) {
        try {
            auto call = way.call("Inhibit");
            call.setArguments(way.arguments);
            const auto answer = (co_await callOnBus(bus, call)).value(0);
            if (!way.release.isEmpty())
                co_return way.call(way.release) << answer;
            co_return QDBusMessage::createMethodCall(way.service, answer.value<QDBusObjectPath>().path(),
                                                     "org.freedesktop.portal.Request", "Close");
        } catch (const BusFailure&) {
            // Not every desktop has each of these services.
        }
    }
    Log("Desktop").info("The computer can't be kept awake");
    co_return std::nullopt;
}

/// Waits for the desktop's answer even if `over` has already been resolved, because only the answer says how
/// to end it.
Task<> keep(SleepInhibitor::Need need, QString reason, SharedPromise<std::monostate> over) {
    const auto release = co_await begin(need, std::move(reason));
    co_await over;
    if (release)
        QDBusConnection::sessionBus().send(*release);
}

} // namespace

SleepInhibitor::SleepInhibitor(QString reason, Need first)
    : need(first)
    , reason(std::move(reason)) {
    change = need.addNotifier([this] { updateInhibition(); });
    updateInhibition();
}

SleepInhibitor::~SleepInhibitor() {
    if (endOfRequest)
        endOfRequest->resolve({});
}

void SleepInhibitor::updateInhibition() {
    // Never deleted: when the program ends, the desktop releases everything that it has requested.
    static auto* const scope = new TaskScope;
    const auto former = std::exchange(endOfRequest, std::nullopt);
    if (need != Need::nothing)
        scope->start(keep(need, reason, endOfRequest.emplace()));
    if (former)
        former->resolve({});
}
