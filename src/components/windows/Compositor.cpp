#include "Compositor.h"

#include <QGuiApplication>
#include <memory>
#include <xcb/xfixes.h>

namespace {

template <class Reply>
std::unique_ptr<Reply, decltype(&free)> owned(Reply* reply) {
    return {reply, &free};
}

} // namespace

Compositor& Compositor::shared() {
    static Compositor compositor;
    return compositor;
}

Compositor::Compositor() {
    const auto* x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    if (!x11 || QGuiApplication::platformName() != "xcb")
        return;
    auto* connection = x11->connection();
    const auto* extension = xcb_get_extension_data(connection, &xcb_xfixes_id);
    if (!extension || !extension->present)
        return;

    // The compositing manager of a screen owns this selection. Qt uses the first screen.
    constexpr std::string_view name = "_NET_WM_CM_S0";
    const auto atomRequest = xcb_intern_atom(connection, false, name.size(), name.data());
    const auto atom = owned(xcb_intern_atom_reply(connection, atomRequest, nullptr));
    if (!atom)
        return;
    selection = atom->atom;
    selectionEvent = extension->first_event + XCB_XFIXES_SELECTION_NOTIFY;
    xcb_xfixes_select_selection_input(
        connection, xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root, selection,
        XCB_XFIXES_SELECTION_EVENT_MASK_SET_SELECTION_OWNER |
            XCB_XFIXES_SELECTION_EVENT_MASK_SELECTION_WINDOW_DESTROY |
            XCB_XFIXES_SELECTION_EVENT_MASK_SELECTION_CLIENT_CLOSE);
    const auto ownerRequest = xcb_get_selection_owner(connection, selection);
    const auto owner = owned(xcb_get_selection_owner_reply(connection, ownerRequest, nullptr));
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
