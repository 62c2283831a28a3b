#include "DialogFocus.h"

#include "X11.h"

#include <QGuiApplication>
#include <QWindow>
#include <algorithm>

namespace {

constexpr std::string_view clientList = "_NET_CLIENT_LIST";

} // namespace

DialogFocus::DialogFocus(const QWindow* window) {
    if (!window || !X11::connection())
        return;
    owner = quint32(window->winId());
    known = X11::property(X11::root(), clientList);
    qGuiApp->installNativeEventFilter(this);
}

bool DialogFocus::nativeEventFilter(const QByteArray&, void* message, qintptr*) {
    const auto* const event = static_cast<const xcb_generic_event_t*>(message);
    if ((event->response_type & 0x7f) != XCB_PROPERTY_NOTIFY)
        return false;
    const auto* const change = reinterpret_cast<const xcb_property_notify_event_t*>(event);
    if (change->window != X11::root() || change->atom != X11::atom(clientList))
        return false;
    auto windows = X11::property(X11::root(), clientList);
    for (const auto window : windows) {
        if (std::ranges::find(known, window) == known.end() &&
            X11::property(window, "WM_TRANSIENT_FOR") == std::vector{owner})
            activate(window, change->time);
    }
    known = std::move(windows);
    return false;
}

void DialogFocus::activate(quint32 dialog, quint32 time) const {
    constexpr uint32_t program = 1;
    X11::sendRequest(dialog, "_NET_ACTIVE_WINDOW", {program, time, owner});
}
