#pragma once

#include <QAbstractNativeEventFilter>
#include <QByteArray>
#include <vector>
#include <xcb/xcb.h>

/// Passes a dragged file from this X11 program to a Wayland desktop. The desktop asks for it through a window
/// of its own, to which Qt doesn't reply. It does so before the button is released, and keeps the first
/// answer. So it gets none until the file has been loaded.
class DragDataProvider final : QAbstractNativeEventFilter {
public:
    DragDataProvider();

    /// Sets the address of the file, and answers the requests that are waiting for it.
    void setAddresses(const QByteArray& dragged);

private:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
    void answer(const xcb_selection_request_event_t& request);

    std::vector<xcb_selection_request_event_t> waiting;
    QByteArray addresses;
};
