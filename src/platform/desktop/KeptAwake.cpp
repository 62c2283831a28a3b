#include "KeptAwake.h"

#include "BusCall.h"
#include "Log.h"

#include <QDBusObjectPath>
#include <QGuiApplication>

namespace {

/// In the numbers that GNOME's session and portals share.
enum Flag : uint { sleep = 4, idle = 8 };

struct Way {
    QString service;
    QString path;
    QString interface;
    QVariantList arguments;
    /// Takes back what the answer names.
    QString release;

    QDBusMessage call(const QString& method) const {
        return QDBusMessage::createMethodCall(service, path, interface, method);
    }
};

/// Portals come last: KDE's leaves the screen to itself, and GNOME's does nothing for a program that was
/// started in a terminal.
std::vector<Way> waysTo(KeptAwake::Need need, const QString& reason) {
    const auto name = QGuiApplication::applicationDisplayName();
    const bool keepsScreen = need == KeptAwake::Need::screen;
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

/// Gives the call that ends it.
Task<std::optional<QDBusMessage>> begin(KeptAwake::Need need, QString reason) {
    const auto bus = QDBusConnection::sessionBus();
    for (const auto& way : waysTo(need, reason)) {
        try {
            auto call = way.call("Inhibit");
            call.setArguments(way.arguments);
            const auto answer = (co_await callOnBus(bus, call)).value(0);
            if (!way.release.isEmpty())
                co_return way.call(way.release) << answer;
            co_return QDBusMessage::createMethodCall(way.service, answer.value<QDBusObjectPath>().path(),
                                                     "org.freedesktop.portal.Request", "Close");
        } catch (const BusFailure&) {
            // Not every desktop has each of them.
        }
    }
    Log("Desktop").info("The computer can't be kept awake");
    co_return std::nullopt;
}

/// Also asks to the end for what nobody needs any longer: only the answer tells how to take it back.
Task<> keep(KeptAwake::Need need, QString reason, Answer<std::monostate> over) {
    const auto release = co_await begin(need, std::move(reason));
    co_await over;
    if (release)
        QDBusConnection::sessionBus().send(*release);
}

} // namespace

KeptAwake::KeptAwake(QString reason, Need first)
    : need(first)
    , reason(std::move(reason)) {
    change = need.addNotifier([this] { ask(); });
    ask();
}

KeptAwake::~KeptAwake() {
    if (over)
        over->give({});
}

void KeptAwake::ask() {
    // The desktop ends by itself what stands open with the program.
    static auto* const scope = new TaskScope;
    const auto former = std::exchange(over, std::nullopt);
    if (need != Need::nothing)
        scope->start(keep(need, reason, over.emplace()));
    if (former)
        former->give({});
}
