#include "DigitShortcuts.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <algorithm>
#include <private/qguiapplication_p.h>
#include <qpa/qplatformintegration.h>

namespace {

/// Returns the digit that the key would produce with Shift, if any.
std::optional<int> digitOf(const QKeyEvent& key) {
    const QKeyEvent shifted(key.type(), key.key(), key.modifiers() | Qt::ShiftModifier, key.nativeScanCode(),
                            key.nativeVirtualKey(), key.nativeModifiers());
    const auto meanings = QGuiApplicationPrivate::platformIntegration()->possibleKeys(&shifted);
    for (int digit = Qt::Key_0; digit <= Qt::Key_9; ++digit)
        if (meanings.contains(digit | int(Qt::ControlModifier)))
            return digit;
    return std::nullopt;
}

class DigitShortcuts final : public QObject {
public:
    using QObject::QObject;

private:
    /// Only gets keys that haven't triggered a shortcut.
    bool eventFilter(QObject* receiver, QEvent* event) override {
        if (event->type() != QEvent::KeyPress || !receiver->isWindowType())
            return false;
        const auto& key = static_cast<const QKeyEvent&>(*event);
        const auto digit = key.modifiers() == Qt::ControlModifier ? digitOf(key) : std::nullopt;
        if (!digit)
            return false;
        QKeyEvent meant(QEvent::KeyPress, *digit, Qt::ControlModifier, QString(), key.isAutoRepeat());
        return QGuiApplicationPrivate::instance()->shortcutMap.tryShortcut(&meant);
    }
};

} // namespace

void matchDigitShortcutsWithoutShift() {
    QCoreApplication::instance()->installEventFilter(new DigitShortcuts(QCoreApplication::instance()));
}
