#include "SelectionPaste.h"

#include "WaylandDesktop.h"

#include <QCoreApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QScopedValueRollback>
#include <QTimer>
#include <QWindow>
#include <memory>

namespace {

class MiddleClicks final : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        const bool begins = event->type() == QEvent::MouseButtonPress;
        if (giving || (!begins && event->type() != QEvent::MouseButtonRelease))
            return false;
        auto* const window = qobject_cast<QWindow*>(receiver);
        if (!window || static_cast<QMouseEvent*>(event)->button() != Qt::MiddleButton)
            return false;
        if (begins && (window->isActive() || !isWaylandDesktop()))
            return false;
        if (begins)
            press.reset(event->clone());
        else if (press)
            give(*window, std::move(press), std::unique_ptr<QEvent>(event->clone()));
        else
            return false;
        return true;
    }

    void give(QWindow& window, std::shared_ptr<QEvent> press, std::shared_ptr<QEvent> release) {
        constexpr int moment = 150;
        QTimer::singleShot(moment, &window, [this, &window, press, release] {
            const QScopedValueRollback guard(giving, true);
            const QPointer<QWindow> place(&window);
            QCoreApplication::sendEvent(&window, press.get());
            if (place)
                QCoreApplication::sendEvent(&window, release.get());
        });
    }

    std::unique_ptr<QEvent> press;
    bool giving = false;
};

} // namespace

void waitForSelections() {
    QCoreApplication::instance()->installEventFilter(new MiddleClicks(QCoreApplication::instance()));
}
