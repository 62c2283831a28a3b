#include "ScreenWindows.h"

#include <QGuiApplication>
#include <QMargins>
#include <memory>
#include <string_view>
#include <vector>
#include <xcb/xcb.h>

namespace {

template <class Reply>
std::unique_ptr<Reply, decltype(&free)> owned(Reply* reply) {
    return {reply, &free};
}

class Desktop {
public:
    explicit Desktop(xcb_connection_t* connection)
        : connection(connection)
        , root(xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root) {}

    QList<QRect> windows() const {
        QList<QRect> places;
        const auto stack = property(root, "_NET_CLIENT_LIST_STACKING");
        for (auto window = stack.rbegin(); window != stack.rend(); ++window)
            if (isShown(*window))
                places.append(placeOf(*window));
        return places;
    }

private:
    std::vector<uint32_t> property(xcb_window_t window, std::string_view name) const {
        constexpr uint32_t most = 4096;
        const auto atom = owned(xcb_intern_atom_reply(
            connection, xcb_intern_atom(connection, true, uint16_t(name.size()), name.data()), nullptr));
        if (!atom)
            return {};
        const auto reply = owned(xcb_get_property_reply(
            connection,
            xcb_get_property(connection, false, window, atom->atom, XCB_GET_PROPERTY_TYPE_ANY, 0, most),
            nullptr));
        if (!reply || reply->format != 32)
            return {};
        const auto* const values = static_cast<const uint32_t*>(xcb_get_property_value(reply.get()));
        return {values, values + reply->value_len};
    }

    bool isShown(xcb_window_t window) const {
        const auto attributes = owned(xcb_get_window_attributes_reply(
            connection, xcb_get_window_attributes(connection, window), nullptr));
        return attributes && attributes->map_state == XCB_MAP_STATE_VIEWABLE;
    }

    /// In the order left, right, top, bottom.
    QMargins margins(xcb_window_t window, std::string_view name) const {
        const auto sides = property(window, name);
        return sides.size() < 4 ? QMargins()
                                : QMargins(int(sides[0]), int(sides[2]), int(sides[1]), int(sides[3]));
    }

    QRect placeOf(xcb_window_t window) const {
        const auto size =
            owned(xcb_get_geometry_reply(connection, xcb_get_geometry(connection, window), nullptr));
        const auto origin = owned(xcb_translate_coordinates_reply(
            connection, xcb_translate_coordinates(connection, window, root, 0, 0), nullptr));
        if (!size || !origin)
            return {};
        return QRect(origin->dst_x, origin->dst_y, size->width, size->height)
                   .marginsAdded(margins(window, "_NET_FRAME_EXTENTS")) -
               margins(window, "_GTK_FRAME_EXTENTS");
    }

    xcb_connection_t* connection;
    xcb_window_t root;
};

} // namespace

QList<QRect> screenWindows() {
    const auto* const x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    return x11 ? Desktop(x11->connection()).windows() : QList<QRect>();
}
