#include "Portal.h"

#include "Clock.h"
#include "DesktopFailure.h"
#include "DialogFocus.h"
#include "Log.h"
#include "SharedPromise.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusServiceWatcher>
#include <QGuiApplication>
#include <QStyleHints>
#include <QUuid>
#include <QWindow>

namespace {

const auto portal = QStringLiteral("org.freedesktop.portal.Desktop");
const auto portalPath = QStringLiteral("/org/freedesktop/portal/desktop");
const auto requestInterface = QStringLiteral("org.freedesktop.portal.Request");

/// Identifies the focused window to the portal, as the parent of the dialog.
QString windowInFront() {
    const auto* const window = QGuiApplication::focusWindow();
    return window && QGuiApplication::platformName() == u"xcb" ? "x11:" + QString::number(window->winId(), 16)
                                                               : QString();
}

std::chrono::milliseconds doubleClick() {
    return std::chrono::milliseconds(QGuiApplication::styleHints()->mouseDoubleClickInterval());
}

std::exception_ptr unavailable() {
    return std::make_exception_ptr(DesktopFailure(QCoreApplication::translate(
        "Portal", "Your system can’t show this dialog. Install the packages xdg-desktop-portal and "
                  "xdg-desktop-portal-gtk, and try again.")));
}

/// A request to the portal, which lasts until the person has answered. Deleting it closes the dialog.
class Request final : public QObject {
    Q_OBJECT
public:
    explicit Request(const Portal::Question& question)
        : bus(QDBusConnection::sessionBus())
        , token("vyn" + QUuid::createUuid().toString(QUuid::Id128))
        , path(portalPath + "/request/" + bus.baseService().mid(1).replace(u'.', u'_') + '/' + token)
        , watcher(portal, bus, QDBusServiceWatcher::WatchForUnregistration)
        , window(QGuiApplication::focusWindow())
        , focus(window) {
        for (auto* const other : open) {
            if (!window || other->window != window)
                continue;
            // This is a double click: the first click is already opening the dialog.
            if (asked - other->asked < doubleClick()) {
                answer.resolve(std::nullopt);
                return;
            }
            // Close the earlier dialog, which may be hidden behind other windows.
            other->withdraw();
        }
        open.push_back(this);
        // Connect before the call, because the answer may arrive immediately.
        bus.connect(portal, path, requestInterface, "Response", this, SLOT(take(uint, QVariantMap)));
        connect(&watcher, &QDBusServiceWatcher::serviceUnregistered, this,
                [this] { answer.fail(unavailable()); });
        if (bus.isConnected())
            call(question);
        else
            answer.fail(unavailable());
    }
    ~Request() override {
        std::erase(open, this);
        bus.disconnect(portal, path, requestInterface, "Response", this, SLOT(take(uint, QVariantMap)));
        if (!answer.isResolved())
            close();
    }

    SharedPromise<std::optional<QVariantMap>> answer;

private Q_SLOTS:
    void take(uint response, const QVariantMap& results) {
        // 1 means "Cancel", and 2 that the window was closed.
        answer.resolve(response == 0 ? std::optional(results) : std::nullopt);
    }

private:
    void close() const { bus.send(QDBusMessage::createMethodCall(portal, path, requestInterface, "Close")); }
    /// Closes the dialog, as if the person had cancelled.
    void withdraw() const {
        if (!answer.isResolved())
            close();
        answer.resolve(std::nullopt);
    }
    void call(const Portal::Question& question) {
        auto message =
            QDBusMessage::createMethodCall(portal, portalPath, question.interface, question.method);
        auto options = question.options;
        options.insert("handle_token", token);
        options.insert("modal", true);
        message.setArguments(QVariantList{windowInFront()} + question.arguments + QVariantList{options});
        auto* const calling = new QDBusPendingCallWatcher(bus.asyncCall(message), this);
        connect(calling, &QDBusPendingCallWatcher::finished, this, [this, calling] {
            if (!calling->isError())
                return;
            Log("Portal").error("Couldn't open the desktop's dialog: %1", calling->error().name());
            answer.fail(unavailable());
        });
    }

    QDBusConnection bus;
    QString token;
    QString path;
    QDBusServiceWatcher watcher;
    /// The parent of the dialog. A window has only one dialog at a time.
    const QWindow* const window;
    const Clock::time_point asked = Clock::now();
    DialogFocus focus;
    static inline std::vector<Request*> open;
};

} // namespace

Task<std::optional<QVariantMap>> Portal::ask(Question question) {
    Request request(question);
    co_return co_await request.answer;
}

#include "Portal.moc"
