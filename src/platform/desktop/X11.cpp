#include "X11.h"

#include <QGuiApplication>
#include <algorithm>

xcb_connection_t* X11::connection() {
    // Qt also provides this interface on other platforms, but without a connection.
    const auto* const server = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    return server && QGuiApplication::platformName() == "xcb" ? server->connection() : nullptr;
}

xcb_window_t X11::root() {
    return xcb_setup_roots_iterator(xcb_get_setup(connection())).data->root;
}

xcb_atom_t X11::atom(std::string_view name) {
    auto* const server = connection();
    const auto reply = owned(xcb_intern_atom_reply(
        server, xcb_intern_atom(server, false, uint16_t(name.size()), name.data()), nullptr));
    return reply ? reply->atom : xcb_atom_t(XCB_NONE);
}

namespace {

auto read(xcb_window_t window, std::string_view name) {
    constexpr uint32_t maximum = 4096;
    auto* const server = X11::connection();
    return X11::owned(xcb_get_property_reply(
        server,
        xcb_get_property(server, false, window, X11::atom(name), XCB_GET_PROPERTY_TYPE_ANY, 0, maximum),
        nullptr));
}

} // namespace

std::vector<uint32_t> X11::property(xcb_window_t window, std::string_view name) {
    const auto reply = read(window, name);
    if (!reply || reply->format != 32)
        return {};
    const auto* const values = static_cast<const uint32_t*>(xcb_get_property_value(reply.get()));
    return {values, values + reply->value_len};
}

std::string X11::text(xcb_window_t window, std::string_view name) {
    const auto reply = read(window, name);
    if (!reply || reply->format != 8)
        return {};
    return {static_cast<const char*>(xcb_get_property_value(reply.get())), reply->value_len};
}

bool X11::isSupported(std::string_view name) {
    if (!connection())
        return false;
    const auto known = property(root(), "_NET_SUPPORTED");
    return std::ranges::find(known, atom(name)) != known.end();
}

void X11::sendRequest(xcb_window_t window, std::string_view request, const std::array<uint32_t, 5>& details) {
    xcb_client_message_event_t message{};
    message.response_type = XCB_CLIENT_MESSAGE;
    message.format = 32;
    message.window = window;
    message.type = atom(request);
    std::ranges::copy(details, message.data.data32);
    xcb_send_event(connection(), false, root(),
                   XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY | XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT,
                   reinterpret_cast<const char*>(&message));
    xcb_flush(connection());
}
