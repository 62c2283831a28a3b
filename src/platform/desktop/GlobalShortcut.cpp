#include "GlobalShortcut.h"

#include "Activation.h"
#include "DesktopShortcut.h"
#include "WaylandDesktop.h"
#include "X11.h"

#include <QGuiApplication>
#include <span>

namespace {

/// Returns the keycode of a key, or 0 if the keyboard doesn't have it.
xcb_keycode_t codeOf(Qt::Key key, xcb_connection_t* connection) {
    const auto* setup = xcb_get_setup(connection);
    const auto first = setup->min_keycode;
    const auto request = xcb_get_keyboard_mapping(connection, first, setup->max_keycode - first + 1);
    const auto mapping = X11::owned(xcb_get_keyboard_mapping_reply(connection, request, nullptr));
    if (!mapping)
        return 0;
    const std::span symbols(xcb_get_keyboard_mapping_keysyms(mapping.get()),
                            size_t(xcb_get_keyboard_mapping_keysyms_length(mapping.get())));
    // The keysyms of letters, digits and the space bar equal their characters.
    const auto found = std::ranges::find(symbols, xcb_keysym_t(QChar(key).toLower().unicode()));
    return found == symbols.end()
               ? 0
               : xcb_keycode_t(first + (found - symbols.begin()) / mapping->keysyms_per_keycode);
}

constexpr uint16_t modifierMask = XCB_MOD_MASK_SHIFT | XCB_MOD_MASK_CONTROL | XCB_MOD_MASK_1 | XCB_MOD_MASK_4;

uint16_t maskOf(Qt::KeyboardModifiers modifiers) {
    uint16_t mask = 0;
    for (const auto& [modifier, bit] : {std::pair(Qt::ShiftModifier, XCB_MOD_MASK_SHIFT),
                                        {Qt::ControlModifier, XCB_MOD_MASK_CONTROL},
                                        {Qt::AltModifier, XCB_MOD_MASK_1},
                                        {Qt::MetaModifier, XCB_MOD_MASK_4}})
        mask |= modifiers & modifier ? bit : 0;
    return mask;
}

/// X11 treats Caps Lock and Num Lock as modifiers, so the keys are grabbed with each combination of them.
constexpr auto lockMasks =
    std::to_array<uint16_t>({0, XCB_MOD_MASK_LOCK, XCB_MOD_MASK_2, XCB_MOD_MASK_LOCK | XCB_MOD_MASK_2});

} // namespace

GlobalShortcut::GlobalShortcut(QKeyCombination keys, QString title)
    : keys(keys)
    , title(std::move(title)) {}

GlobalShortcut::~GlobalShortcut() {
    disable();
}

Task<bool> GlobalShortcut::enable() {
    if (watched && watched->isBound())
        co_return true;
    // On a Wayland desktop, the grab only works while an X11 window has the focus: better than nothing.
    const bool grabbed = X11::connection() && (code != 0 || grab());
    if (X11::connection() && !isWaylandDesktop())
        co_return grabbed;
    // Hold the object here, because `disable` may be called while the person is still answering.
    const auto asking = watched = DesktopShortcut::make();
    connect(asking.get(), &DesktopShortcut::pressed, this, [this] {
        allowActivation();
        Q_EMIT pressed();
    });
    const bool bound = co_await asking->begin(keys, title);
    if (bound && code != 0)
        release();
    co_return bound;
}

void GlobalShortcut::disable() {
    if (code != 0)
        release();
    watched.reset();
}

bool GlobalShortcut::grab() {
    auto* const x11 = X11::connection();
    if (!x11 || (code = codeOf(keys.key(), x11)) == 0)
        return false;
    for (const auto locks : lockMasks) {
        const auto request =
            xcb_grab_key_checked(x11, true, X11::root(), maskOf(keys.keyboardModifiers()) | locks, code,
                                 XCB_GRAB_MODE_ASYNC, XCB_GRAB_MODE_ASYNC);
        if (X11::owned(xcb_request_check(x11, request))) {
            release();
            return false;
        }
    }
    qGuiApp->installNativeEventFilter(this);
    return true;
}

void GlobalShortcut::release() {
    qGuiApp->removeNativeEventFilter(this);
    if (auto* const x11 = X11::connection()) {
        for (const auto locks : lockMasks)
            xcb_ungrab_key(x11, code, X11::root(), maskOf(keys.keyboardModifiers()) | locks);
        xcb_flush(x11);
    }
    code = 0;
}

bool GlobalShortcut::nativeEventFilter(const QByteArray& /*type*/, void* message, qintptr* /*result*/) {
    const auto* event = static_cast<const xcb_generic_event_t*>(message);
    if ((event->response_type & 0x7f) != XCB_KEY_PRESS)
        return false;
    const auto* press = reinterpret_cast<const xcb_key_press_event_t*>(event);
    if (press->event != X11::root() || press->detail != code ||
        (press->state & modifierMask) != maskOf(keys.keyboardModifiers()))
        return false;
    allowActivation();
    Q_EMIT pressed();
    return true;
}

#include "moc_GlobalShortcut.cpp"
