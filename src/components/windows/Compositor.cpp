#include "Compositor.h"

#include "X11.h"

#include <QGuiApplication>
#include <xcb/xfixes.h>

Compositor& Compositor::shared() {
    static Compositor compositor;
    return compositor;
}

Compositor::Compositor() {
    auto* const connection = X11::connection();
    if (!connection)
        return;
    const auto* extension = xcb_get_extension_data(connection, &xcb_xfixes_id);
    if (!extension || !extension->present)
        return;

    // The compositing manager of a screen owns this selection. Qt uses the first screen.
    selection = X11::atom("_NET_WM_CM_S0");
    selectionEvent = extension->first_event + XCB_XFIXES_SELECTION_NOTIFY;
    xcb_xfixes_select_selection_input(connection, X11::root(), selection,
                                      XCB_XFIXES_SELECTION_EVENT_MASK_SET_SELECTION_OWNER |
                                          XCB_XFIXES_SELECTION_EVENT_MASK_SELECTION_WINDOW_DESTROY |
                                          XCB_XFIXES_SELECTION_EVENT_MASK_SELECTION_CLIENT_CLOSE);
    const auto ownerRequest = xcb_get_selection_owner(connection, selection);
    const auto owner = X11::owned(xcb_get_selection_owner_reply(connection, ownerRequest, nullptr));
    running = owner && owner->owner != XCB_NONE;
    qGuiApp->installNativeEventFilter(this);
}

bool Compositor::nativeEventFilter(const QByteArray& /*type*/, void* message, qintptr* /*result*/) {
    const auto* event = static_cast<const xcb_generic_event_t*>(message);
    if ((event->response_type & 0x7f) != selectionEvent)
        return false;
    const auto* change = reinterpret_cast<const xcb_xfixes_selection_notify_event_t*>(event);
    if (change->selection == selection)
        running = change->owner != XCB_NONE;
    return false;
}
