#include "OwnCamera.h"

#include "PartRegistry.h"

#include <algorithm>

OwnCamera::OwnCamera(std::function<bool()> isWanted)
    : isWanted(std::move(isWanted)) {}

void OwnCamera::toggle() {
    if (!isWanted() || starting)
        return;
    Q_EMIT noticed({});
    if (running)
        stop();
    else
        start();
}

void OwnCamera::select(const QString& device) {
    if (!isWanted() || starting || device == id.value())
        return;
    id = device;
    if (!running)
        return;
    stop();
    start();
}

void OwnCamera::start() {
    starting = true;
    scope.start(open());
}

Task<> OwnCamera::open() {
    const auto opened = makeSharedDeletedLater<CallCamera>();
    try {
        // The chosen camera may have been unplugged while it was off.
        const auto devices = co_await CallCamera::devices();
        const auto chosen = std::ranges::find(devices, id.value(), &CallCamera::Device::id);
        const auto device =
            co_await opened->start(chosen == devices.end() ? std::nullopt : std::optional(chosen->id));
        starting = false;
        if (!isWanted())
            co_return opened->stop();
        id = device;
        held = opened;
        connect(held.get(), &CallCamera::disconnected, this, &OwnCamera::handleDisconnect);
        running = held.get();
    } catch (const CallCamera::Failed& failure) {
        opened->stop();
        starting = false;
        Q_EMIT noticed(failure.reason == CallCamera::Failed::Reason::refused
                           ? tr("Camera access is off. You can continue by voice.")
                           : tr("Camera unavailable. You can continue by voice."));
    }
}

void OwnCamera::stop() {
    scope.cancelAll();
    running = nullptr;
    if (const auto last = std::exchange(held, nullptr)) {
        last->disconnect(this);
        last->stop();
    }
}

void OwnCamera::handleDisconnect() {
    if (!isWanted())
        return;
    id = QString();
    stop();
    Q_EMIT noticed(tr("Camera disconnected. You can continue by voice."));
}

#include "moc_OwnCamera.cpp"
