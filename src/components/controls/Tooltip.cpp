#include "Tooltip.h"

#include "Clock.h"

#include <QFocusEvent>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQmlInfo>
#include <QQuickWindow>

namespace {

/// Returns the popup that all tooltips of an engine share. It is created for the first one.
QObject* sharedBubble(QQmlEngine* engine) {
    constexpr auto name = "tooltipBubble";
    auto* bubble = engine->property(name).value<QObject*>();
    if (!bubble) {
        QQmlComponent component(engine, QUrl("qrc:/qt/qml/Vyn/TooltipBubble.qml"));
        bubble = component.create();
        bubble->setParent(engine);
        engine->setProperty(name, QVariant::fromValue(bubble));
    }
    return bubble;
}

} // namespace

Tooltip* Tooltip::qmlAttachedProperties(QObject* control) {
    if (auto* item = qobject_cast<QQuickItem*>(control))
        return new Tooltip(item);
    qmlWarning(control) << "Only an item can have a tooltip.";
    return nullptr;
}

Tooltip::Tooltip(QQuickItem* control)
    : QObject(control)
    , control(control) {
    control->setAcceptHoverEvents(true);
    control->installEventFilter(this);
}

Tooltip::~Tooltip() {
    hide();
}

bool Tooltip::eventFilter(QObject* receiver, QEvent* event) {
    if (receiver != control) {
        if (event->type() == QEvent::MouseButtonPress)
            hide();
        return false;
    }
    switch (event->type()) {
    case QEvent::HoverEnter:
    case QEvent::HoverMove: {
        // Ignore a mouse that rests while the control moves under it.
        const auto* const hover = static_cast<QHoverEvent*>(event);
        if (!pointed && hover->position() != hover->oldPosF()) {
            pointed = true;
            showSoon();
        }
        break;
    }
    case QEvent::FocusIn: {
        const auto reason = static_cast<QFocusEvent*>(event)->reason();
        if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason)
            showSoon();
        break;
    }
    case QEvent::HoverLeave:
        pointed = false;
        hide();
        break;
    case QEvent::FocusOut:
    case QEvent::MouseButtonPress:
    case QEvent::KeyPress:
        hide();
        break;
    default:
        break;
    }
    return false;
}

void Tooltip::showSoon() {
    // Watch the whole window, because an item in the control, such as a picture, may handle the press.
    window = control->window();
    if (window)
        window->installEventFilter(this);
    delay.reset();
    delay = scope.start([this]() -> Task<> {
        co_await sleepFor(700ms);
        show();
    });
}

void Tooltip::show() {
    if (text.isEmpty() || !control->isVisible())
        return;
    bubble = sharedBubble(qmlEngine(control));
    bubble->setProperty("parent", QVariant::fromValue(control));
    bubble->setProperty("text", text);
    bubble->setProperty("beside", beside);
    QMetaObject::invokeMethod(bubble, "open");
}

void Tooltip::hide() {
    if (window)
        window->removeEventFilter(this);
    delay.reset();
    // Another control may already be using the popup.
    if (bubble && bubble->property("parent").value<QQuickItem*>() == control)
        QMetaObject::invokeMethod(bubble, "close");
    bubble = nullptr;
}

#include "moc_Tooltip.cpp"
