#include "UnfinishedTyping.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

bool leavesField(const QKeyEvent& key) {
    switch (key.key()) {
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
    case Qt::Key_Escape:
    case Qt::Key_Return:
    case Qt::Key_Enter:
        return true;
    default:
        return key.modifiers() & (Qt::ControlModifier | Qt::AltModifier);
    }
}

/// Follows the letters of input methods in the whole program: a window's own filters hear of no press while a
/// popup is open.
class Composition final : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        switch (event->type()) {
        case QEvent::InputMethod:
            return repeats(static_cast<const QInputMethodEvent&>(*event));
        // It comes before anything that a key does.
        case QEvent::ShortcutOverride:
            if (leavesField(static_cast<const QKeyEvent&>(*event)))
                forgetCancelled();
            break;
        case QEvent::FocusAboutToChange:
            forgetCancelled();
            isLeft = !composed.isEmpty();
            break;
        case QEvent::MouseButtonPress:
        case QEvent::TouchBegin:
            if (const auto* const window = qobject_cast<QQuickWindow*>(receiver);
                window && window->activeFocusItem())
                finish(*window->activeFocusItem());
            break;
        default:
            break;
        }
        return false;
    }

    /// Some engines of ibus write once more what Qt has written for them, by then wherever the keyboard is.
    bool repeats(const QInputMethodEvent& letters) {
        const auto now = letters.commitString();
        if (!now.isEmpty() && now == written && letters.preeditString().isEmpty()) {
            written.clear();
            return true;
        }
        // What a person writes twice is meant twice: the next word that an engine suggests can be the same.
        if (!now.isEmpty())
            written = isLeft && now == composed ? now : QString();
        isLeft = false;
        composed = letters.preeditString();
        if (!composed.isEmpty())
            written.clear();
        return false;
    }

    /// Qt keeps what ibus has only hidden, and would write it as soon as the keyboard goes elsewhere.
    void forgetCancelled() const {
        if (composed.isEmpty())
            QGuiApplication::inputMethod()->reset();
    }

    void finish(QQuickItem& field) {
        isLeft = !composed.isEmpty();
        if (isLeft)
            QGuiApplication::inputMethod()->commit();
        // Fcitx gives them away only here.
        QGuiApplication::inputMethod()->reset();
        if (field.metaObject()->indexOfMethod("finishTyping()") >= 0)
            QMetaObject::invokeMethod(&field, "finishTyping");
    }

    /// Stands in the field, but isn't part of its text yet.
    QString composed;
    /// Qt is about to write that.
    bool isLeft = false;
    /// What Qt has written last.
    QString written;
};

} // namespace

void finishTypingBeforeClicks() {
    QCoreApplication::instance()->installEventFilter(new Composition(QCoreApplication::instance()));
}
