#include "DoubleClicks.h"

#include <QCoreApplication>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QQuickItem>
#include <QStyleHints>
#include <algorithm>
#include <vector>

namespace {

/// What a button says is what it does, but for numbers: "Next mention (3 left)" stays the same. Other items
/// have no words of that kind.
QString wordsOf(const QQuickItem& item) {
    if (!item.inherits("QQuickAbstractButton"))
        return {};
    return item.property("text").toString().removeIf([](QChar letter) { return letter.isDigit(); });
}

/// Whether it lies in a popup that fades away, having done what it is for.
bool isLeaving(const QQuickItem& item) {
    for (const auto* outer = &item; outer; outer = outer->parentItem())
        if (const auto* const popup = outer->parent(); popup && popup->inherits("QQuickPopup"))
            return !popup->property("opened").toBool();
    return false;
}

class DoubleClicks final : public QObject {
public:
    using QObject::QObject;

private:
    struct Target {
        QPointer<QQuickItem> item;
        QString words;
        bool operator==(const Target&) const = default;
    };

    bool eventFilter(QObject* receiver, QEvent* event) override {
        const bool begins = event->type() == QEvent::MouseButtonPress;
        if (!begins && event->type() != QEvent::MouseButtonDblClick)
            return false;
        const auto& press = static_cast<const QMouseEvent&>(*event);
        // What a finger does comes to the items alone.
        if (press.button() != Qt::LeftButton || press.source() != Qt::MouseEventNotSynthesized)
            return false;
        if (auto* const item = qobject_cast<QQuickItem*>(receiver))
            return !reaches(*item);
        // The window hears of a press before its items do.
        if (begins)
            begin(press);
        return false;
    }

    void begin(const QMouseEvent& press) {
        const auto& hints = *QGuiApplication::styleHints();
        const auto way = (press.globalPosition() - place).toPoint();
        const bool isNear =
            std::max(std::abs(way.x()), std::abs(way.y())) <= hints.mouseDoubleClickDistance();
        const bool isSoon = press.timestamp() - time < quint64(hints.mouseDoubleClickInterval());
        time = press.timestamp();
        place = press.globalPosition();
        // A click that only closes a menu has reached nothing.
        isSecond = isNear && isSoon && !reached.empty();
        if (!isSecond)
            reached.clear();
    }

    bool reaches(QQuickItem& item) {
        const Target target{&item, wordsOf(item)};
        if (isSecond)
            return !isLeaving(item) && std::ranges::find(reached, target) != reached.end();
        reached.push_back(target);
        return true;
    }

    quint64 time = 0;
    QPointF place;
    /// Or a later one of a series.
    bool isSecond = false;
    /// What the first press came to, from the top down.
    std::vector<Target> reached;
};

} // namespace

void keepDoubleClicksTogether() {
    QCoreApplication::instance()->installEventFilter(new DoubleClicks(QCoreApplication::instance()));
}
