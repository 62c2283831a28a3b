#pragma once

#include <QAbstractNativeEventFilter>
#include <QByteArray>
#include <vector>
#include <xcb/xcb.h>

/// Tells a Wayland desktop of the file that is dragged out of a program of X11. It asks by way of a window of
/// its own, which Qt gives nothing, and while the button is still down: then it keeps the answer. So that
/// waits until the file is there.
class DragAnswers final : QAbstractNativeEventFilter {
public:
    DragAnswers();

    /// Gives the address of the file, to those who have asked already, too.
    void settle(const QByteArray& dragged);

private:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
    void answer(const xcb_selection_request_event_t& request);

    std::vector<xcb_selection_request_event_t> waiting;
    QByteArray addresses;
};
