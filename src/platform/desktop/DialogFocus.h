#pragma once

#include <QAbstractNativeEventFilter>
#include <vector>

class QWindow;

/// Gives the keyboard to the dialog that another program is about to open for a window of this one. Window
/// managers take it for one that nobody waits for when that program was last used before this one.
class DialogFocus final : QAbstractNativeEventFilter {
public:
    explicit DialogFocus(const QWindow* window);

private:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
    void activate(quint32 dialog, quint32 time) const;

    quint32 owner = 0;
    /// The windows of all programs, as far as they have been looked at.
    std::vector<quint32> known;
};
