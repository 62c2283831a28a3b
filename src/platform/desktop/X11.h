#pragma once

#include <array>
#include <cstdlib>
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include <xcb/xcb.h>

/// Access to the X server for what Qt doesn't offer. On other platforms, `connection` returns null, and the
/// other functions must not be called.
namespace X11 {

xcb_connection_t* connection();
xcb_window_t root();
xcb_atom_t atom(std::string_view name);
/// Returns a property that consists of numbers, or nothing if the window doesn't have it.
std::vector<uint32_t> property(xcb_window_t window, std::string_view name);
/// Returns a property that consists of text, or empty if the window doesn't have it.
std::string text(xcb_window_t window, std::string_view name);
/// Whether the window manager supports a property or request, such as "_GTK_FRAME_EXTENTS".
bool isSupported(std::string_view name);
/// Sends a request about a window to the window manager.
void sendRequest(xcb_window_t window, std::string_view request, const std::array<uint32_t, 5>& details);

/// Frees a reply of the X server automatically.
template <class Reply>
std::unique_ptr<Reply, decltype(&free)> owned(Reply* reply) {
    return {reply, &free};
}

} // namespace X11
