#pragma once

#include <QAbstractNativeEventFilter>
#include <vector>

class QWindow;

/// Moves the focus to a dialog that another program opens for a window of this one, such as a file dialog of
/// the portal. Window managers don't do that if this program was used after the other one.
class DialogFocus final : QAbstractNativeEventFilter {
public:
    explicit DialogFocus(const QWindow* window);

private:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
    void activate(quint32 dialog, quint32 time) const;

    quint32 owner = 0;
    /// The windows of all programs when the list was last read.
    std::vector<quint32> known;
};
