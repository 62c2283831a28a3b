#pragma once

#include <array>
#include <cstdlib>
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include <xcb/xcb.h>

/// The window system that Qt speaks to, for what Qt has no words for. Where it is another one there is no
/// connection, and nothing else of this may be used.
namespace X11 {

xcb_connection_t* connection();
xcb_window_t root();
xcb_atom_t atom(std::string_view name);
/// Numbers that a window tells of itself; none when it doesn't.
std::vector<uint32_t> property(xcb_window_t window, std::string_view name);
/// A text of the same kind.
std::string text(xcb_window_t window, std::string_view name);
/// Whether the desktop knows of such a property or request.
bool isSupported(std::string_view name);
/// Asks the desktop to do something with a window.
void ask(xcb_window_t window, std::string_view request, const std::array<uint32_t, 5>& details);

/// What the server answers has to be freed.
template <class Reply>
std::unique_ptr<Reply, decltype(&free)> owned(Reply* reply) {
    return {reply, &free};
}

} // namespace X11
