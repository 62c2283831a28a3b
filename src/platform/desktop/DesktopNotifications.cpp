#include "DesktopNotifications.h"

#include "Activation.h"
#include "BusCall.h"

#include <QCoreApplication>
#include <QDBusArgument>
#include <QDBusMetaType>
#include <QDBusServiceWatcher>
#include <QGuiApplication>

namespace {

const auto service = QStringLiteral("org.freedesktop.Notifications");
const auto path = QStringLiteral("/org/freedesktop/Notifications");
/// The ids of a click on the notification itself, and of a reply that is typed into it.
const auto click = QStringLiteral("default");
const auto inlineReply = QStringLiteral("inline-reply");
/// The timeout for each call, so that a service that hangs doesn't delay later notifications for long.
constexpr auto timeout = std::chrono::seconds(5);
constexpr int maxPictureSide = 192;

/// The format of `image-data`: rows from top to bottom, with red, green, blue and alpha for each pixel.
struct Pixels {
    QImage image;
};

QDBusArgument& operator<<(QDBusArgument& argument, const Pixels& pixels) {
    const auto& image = pixels.image;
    argument.beginStructure();
    argument << image.width() << image.height() << int(image.bytesPerLine()) << true << 8 << 4
             << QByteArray(reinterpret_cast<const char*>(image.constBits()), image.sizeInBytes());
    argument.endStructure();
    return argument;
}
const QDBusArgument& operator>>(const QDBusArgument& argument, Pixels&) {
    return argument;
}

QVariant pixelsOf(QImage image) {
    if (image.width() > maxPictureSide || image.height() > maxPictureSide)
        image = image.scaled(maxPictureSide, maxPictureSide, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    static const int type = qDBusRegisterMetaType<Pixels>().id();
    const Pixels pixels{image.convertToFormat(QImage::Format_RGBA8888)};
    return QVariant(QMetaType(type), &pixels);
}

QDBusMessage request(const QString& method) {
    return QDBusMessage::createMethodCall(service, path, service, method);
}

QVariantMap hintsFor(const DesktopNotification& notification) {
    QVariantMap hints{{"desktop-entry", QGuiApplication::desktopFileName()}};
    if (notification.sound.isEmpty())
        hints.insert("suppress-sound", true);
    else
        hints.insert("sound-name", notification.sound);
    if (!notification.picture.isNull())
        hints.insert("image-data", pixelsOf(notification.picture));
    if (notification.reply) {
        hints.insert("x-kde-reply-placeholder-text", notification.reply->placeholder);
        hints.insert("x-kde-reply-submit-button-text", notification.reply->send);
    }
    return hints;
}

QStringList actionsOf(const DesktopNotification& notification, bool repliesInline) {
    QStringList actions{click, DesktopNotifications::tr("Open")};
    if (const auto& reply = notification.reply)
        actions << (repliesInline ? inlineReply : reply->id) << reply->title;
    for (const auto& action : notification.actions)
        actions << action.id << action.title;
    return actions;
}

} // namespace

Q_DECLARE_METATYPE(Pixels)

DesktopNotifications& DesktopNotifications::shared() {
    static auto* const notifications = new DesktopNotifications;
    return *notifications;
}

DesktopNotifications::DesktopNotifications(QDBusConnection bus)
    : bus(std::move(bus)) {
    const auto follow = [this](const char* signal, const char* slot) {
        this->bus.connect(service, path, service, signal, this, slot);
    };
    follow("ActivationToken", SLOT(handleActivationToken(uint, QString)));
    follow("ActionInvoked", SLOT(handleAction(uint, QString)));
    follow("NotificationReplied", SLOT(handleReply(uint, QString)));
    follow("NotificationClosed", SLOT(handleClosed(uint, uint)));
    auto* const watcher =
        new QDBusServiceWatcher(service, this->bus, QDBusServiceWatcher::WatchForOwnerChange, this);
    connect(watcher, &QDBusServiceWatcher::serviceOwnerChanged, this, &DesktopNotifications::forgetService);
    // Replies to the remaining notifications would get lost once the program has ended.
    connect(qApp, &QCoreApplication::aboutToQuit, this, &DesktopNotifications::closeAll);
}

Task<bool> DesktopNotifications::areShown() {
    try {
        co_await abilities();
        co_return true;
    } catch (const BusFailure&) {
        co_return false;
    }
}

Task<QStringList> DesktopNotifications::abilities() {
    if (!knownAbilities)
        knownAbilities =
            (co_await callOnBus(bus, request("GetCapabilities"), timeout)).value(0).toStringList();
    co_return *knownAbilities;
}

SharedPromise<std::monostate> DesktopNotifications::show(DesktopNotification notification) {
    const auto former =
        std::ranges::find(waiting, notification.id, [](const auto& entry) { return entry.notification.id; });
    if (former != waiting.end()) {
        former->notification = std::move(notification);
        return former->taken;
    }
    const auto taken = waiting.emplace_back(std::move(notification)).taken;
    if (!std::exchange(isPassing, true))
        scope.start(sendPending());
    return taken;
}

Task<> DesktopNotifications::sendPending() {
    while (!waiting.empty()) {
        const auto next = std::move(waiting.front());
        waiting.pop_front();
        try {
            co_await send(next.notification);
            next.taken.resolve({});
        } catch (const BusFailure& failure) {
            log.error("Notification failed. Error %1", failure.name);
            // The service may hang. Also drop the waiting notifications: if they were sent now, they would
            // all appear when the service recovers, and be out of date.
            knownAbilities.reset();
            next.taken.fail(std::current_exception());
            for (const auto& late : std::exchange(waiting, {}))
                late.taken.fail(std::current_exception());
        }
    }
    isPassing = false;
}

Task<> DesktopNotifications::send(DesktopNotification notification) {
    underWay = notification.id;
    const auto able = co_await abilities();
    if (!underWay)
        co_return;
    const auto body = able.contains("body-markup") ? notification.body.toHtmlEscaped() : notification.body;
    const auto former = shown.find(notification.id);
    uint replaced = former == shown.end() ? 0 : former->second.number;
    // The desktop may only update an expired notification in its list. Close it, so that the new one appears.
    if (replaced != 0 && former->second.expired)
        close(std::exchange(replaced, 0));
    const auto reply =
        co_await callOnBus(bus,
                           request("Notify") << QGuiApplication::applicationDisplayName() << replaced
                                             << QGuiApplication::desktopFileName() << notification.title
                                             << body << actionsOf(notification, able.contains(inlineReply))
                                             << hintsFor(notification) << -1,
                           timeout);
    const auto number = reply.value(0).toUInt();
    if (!underWay)
        co_return close(number);
    notification.picture = {};
    shown.insert_or_assign(*underWay, Shown{number, std::move(notification)});
}

void DesktopNotifications::withdraw(const QStringList& ids) {
    std::erase_if(waiting, [&](const Waiting& entry) {
        const bool isUnwanted = ids.contains(entry.notification.id);
        if (isUnwanted)
            entry.taken.resolve({});
        return isUnwanted;
    });
    if (underWay && ids.contains(*underWay))
        underWay.reset();
    for (const auto& id : ids) {
        if (const auto found = shown.extract(id))
            close(found.mapped().number);
    }
}

void DesktopNotifications::withdrawAll(const QString& beginning) {
    QStringList ids;
    for (const auto& entry : waiting)
        ids.append(entry.notification.id);
    if (underWay)
        ids.append(*underWay);
    for (const auto& [id, former] : shown)
        ids.append(id);
    ids.removeIf([&](const QString& id) { return !id.startsWith(beginning); });
    withdraw(ids);
}

void DesktopNotifications::closeAll() {
    for (const auto& [id, former] : std::exchange(shown, {}))
        close(former.number);
}

void DesktopNotifications::close(uint number) {
    bus.send(request("CloseNotification") << number);
}

void DesktopNotifications::forgetService() {
    shown.clear();
    knownAbilities.reset();
}

const DesktopNotification* DesktopNotifications::find(uint number) const {
    const auto found =
        std::ranges::find(shown, number, [](const auto& entry) { return entry.second.number; });
    return found == shown.end() ? nullptr : &found->second.notification;
}

void DesktopNotifications::handleActivationToken(uint number, const QString& token) {
    if (find(number))
        clickToken = token;
}

void DesktopNotifications::handleAction(uint number, const QString& action) {
    const auto* const found = find(number);
    if (!found)
        return;
    // Without inline replies, the reply button opens the program's window.
    const bool opens = action == click || (found->reply && action == found->reply->id);
    answer(*found, opens ? QString() : action, {});
}

void DesktopNotifications::handleReply(uint number, const QString& text) {
    const auto* const found = find(number);
    if (found && found->reply)
        answer(*found, found->reply->id, text);
}

void DesktopNotifications::answer(DesktopNotification notification, const QString& action,
                                  const QString& text) {
    allowActivation(std::exchange(clickToken, {}));
    Q_EMIT answered(notification, action, text);
}

void DesktopNotifications::handleClosed(uint number, uint reason) {
    const auto found =
        std::ranges::find(shown, number, [](const auto& entry) { return entry.second.number; });
    if (found == shown.end())
        return;
    // An expired notification can still be answered from the desktop's list.
    constexpr uint expired = 1;
    if (reason == expired)
        found->second.expired = true;
    else
        shown.erase(found);
}

#include "moc_DesktopNotifications.cpp"
