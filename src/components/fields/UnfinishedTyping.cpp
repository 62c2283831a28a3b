#include "UnfinishedTyping.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

void finishTyping(QQuickItem& field) {
    auto* const letters = QGuiApplication::inputMethod();
    letters->commit();
    // Fcitx gives them away only here.
    letters->reset();
    if (field.metaObject()->indexOfMethod("finishTyping()") >= 0)
        QMetaObject::invokeMethod(&field, "finishTyping");
}

/// For the whole program: a window's own filters hear of no press while a popup is open.
class Presses final : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        if (event->type() != QEvent::MouseButtonPress && event->type() != QEvent::TouchBegin)
            return false;
        const auto* const window = qobject_cast<QQuickWindow*>(receiver);
        if (auto* const field = window ? window->activeFocusItem() : nullptr)
            finishTyping(*field);
        return false;
    }
};

} // namespace

void finishTypingBeforeClicks() {
    QCoreApplication::instance()->installEventFilter(new Presses(QCoreApplication::instance()));
}
