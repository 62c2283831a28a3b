#include "UncommittedText.h"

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

/// Watches input methods in the whole program: event filters of a window get no presses while a popup is
/// open.
class Composition final : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        switch (event->type()) {
        case QEvent::InputMethod:
            return repeats(static_cast<const QInputMethodEvent&>(*event));
        // Sent before a key has any other effect.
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

    /// Returns whether the text was already committed by Qt. Some ibus engines commit it again, which would
    /// add it to the field that has the focus by then.
    bool repeats(const QInputMethodEvent& letters) {
        const auto now = letters.commitString();
        if (!now.isEmpty() && now == written && letters.preeditString().isEmpty()) {
            written.clear();
            return true;
        }
        // Only ignore it if Qt has just committed this text. Otherwise, the person means it, for example if
        // an engine suggests the same word twice.
        if (!now.isEmpty())
            written = isLeft && now == composed ? now : QString();
        isLeft = false;
        composed = letters.preeditString();
        if (!composed.isEmpty())
            written.clear();
        return false;
    }

    /// ibus only hides a cancelled composition. Qt keeps the text, and would commit it with the next change
    /// of the focus.
    void forgetCancelled() const {
        if (composed.isEmpty())
            QGuiApplication::inputMethod()->reset();
    }

    void finish(QQuickItem& field) {
        isLeft = !composed.isEmpty();
        if (isLeft)
            QGuiApplication::inputMethod()->commit();
        // Fcitx only commits the text when it is reset.
        QGuiApplication::inputMethod()->reset();
        if (field.metaObject()->indexOfMethod("commitText()") >= 0)
            QMetaObject::invokeMethod(&field, "commitText");
    }

    /// The text that an input method is composing in the field.
    QString composed;
    /// Qt is about to commit `composed`.
    bool isLeft = false;
    /// The text that Qt has committed last.
    QString written;
};

} // namespace

void commitTextBeforeClicks() {
    QCoreApplication::instance()->installEventFilter(new Composition(QCoreApplication::instance()));
}
