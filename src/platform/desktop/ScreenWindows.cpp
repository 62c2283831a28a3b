#include "ScreenWindows.h"

#include "X11.h"

#include <QMargins>

namespace {

bool isShown(xcb_window_t window) {
    auto* const server = X11::connection();
    const auto attributes = X11::owned(
        xcb_get_window_attributes_reply(server, xcb_get_window_attributes(server, window), nullptr));
    return attributes && attributes->map_state == XCB_MAP_STATE_VIEWABLE;
}

/// Reads a property with the values left, right, top and bottom.
QMargins margins(xcb_window_t window, std::string_view name) {
    const auto sides = X11::property(window, name);
    return sides.size() < 4 ? QMargins()
                            : QMargins(int(sides[0]), int(sides[2]), int(sides[1]), int(sides[3]));
}

QRect placeOf(xcb_window_t window) {
    auto* const server = X11::connection();
    const auto size = X11::owned(xcb_get_geometry_reply(server, xcb_get_geometry(server, window), nullptr));
    const auto origin = X11::owned(xcb_translate_coordinates_reply(
        server, xcb_translate_coordinates(server, window, X11::root(), 0, 0), nullptr));
    if (!size || !origin)
        return {};
    return QRect(origin->dst_x, origin->dst_y, size->width, size->height)
               .marginsAdded(margins(window, "_NET_FRAME_EXTENTS")) -
           margins(window, "_GTK_FRAME_EXTENTS");
}

} // namespace

QList<QRect> screenWindows() {
    QList<QRect> places;
    if (!X11::connection())
        return places;
    const auto stack = X11::property(X11::root(), "_NET_CLIENT_LIST_STACKING");
    for (auto window = stack.rbegin(); window != stack.rend(); ++window)
        if (isShown(*window))
            places.append(placeOf(*window));
    return places;
}
