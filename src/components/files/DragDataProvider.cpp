#include "DragDataProvider.h"

#include "WaylandDesktop.h"
#include "X11.h"

#include <QGuiApplication>

DragDataProvider::DragDataProvider() {
    if (X11::connection() && isWaylandDesktop())
        qGuiApp->installNativeEventFilter(this);
}

void DragDataProvider::setAddresses(const QByteArray& dragged) {
    addresses = dragged;
    for (const auto& request : std::exchange(waiting, {}))
        answer(request);
}

bool DragDataProvider::nativeEventFilter(const QByteArray&, void* message, qintptr*) {
    const auto* const event = static_cast<const xcb_generic_event_t*>(message);
    if ((event->response_type & 0x7f) != XCB_SELECTION_REQUEST)
        return false;
    const auto& request = *reinterpret_cast<const xcb_selection_request_event_t*>(event);
    if (request.selection != X11::atom("XdndSelection"))
        return false;
    if (addresses.isEmpty() && request.target == X11::atom("text/uri-list"))
        waiting.push_back(request);
    else
        answer(request);
    return true;
}

void DragDataProvider::answer(const xcb_selection_request_event_t& request) {
    auto* const connection = X11::connection();
    const auto files = X11::atom("text/uri-list");
    // Older programs name no property for the answer. They expect it in the one with the target's name.
    const auto place = request.property != XCB_NONE ? request.property : request.target;
    xcb_selection_notify_event_t notice{};
    notice.response_type = XCB_SELECTION_NOTIFY;
    notice.time = request.time;
    notice.requestor = request.requestor;
    notice.selection = request.selection;
    notice.target = request.target;
    if (request.target == X11::atom("TARGETS")) {
        notice.property = place;
        xcb_change_property(connection, XCB_PROP_MODE_REPLACE, request.requestor, place, XCB_ATOM_ATOM, 32, 1,
                            &files);
    } else if (request.target == files) {
        notice.property = place;
        xcb_change_property(connection, XCB_PROP_MODE_REPLACE, request.requestor, place, files, 8,
                            uint32_t(addresses.size()), addresses.constData());
    }
    xcb_send_event(connection, false, request.requestor, XCB_EVENT_MASK_NO_EVENT,
                   reinterpret_cast<const char*>(&notice));
    xcb_flush(connection);
}
