#include "DoubleClicks.h"

#include "ButtonIdentity.h"
#include "PressFilter.h"

#include <QCoreApplication>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>
#include <QStyleHints>
#include <algorithm>
#include <vector>

namespace {

/// The modal popups of a window, which close when the person clicks outside of them.
std::vector<QPointer<QObject>> pagesOver(const QQuickWindow& window) {
    std::vector<QPointer<QObject>> pages;
    for (const auto* const overlay : window.contentItem()->childItems())
        if (overlay->inherits("QQuickOverlay"))
            for (const auto* const page : overlay->childItems())
                if (auto* const popup = page->parent(); page->isVisible() && popup &&
                                                        popup->inherits("QQuickPopup") &&
                                                        popup->property("modal").toBool())
                    pages.push_back(popup);
    return pages;
}

class DoubleClicks final : public PressFilter {
public:
    using PressFilter::PressFilter;

private:
    struct Target {
        QPointer<QQuickItem> item;
        ButtonIdentity words;
        bool operator==(const Target&) const = default;
    };

    bool ignores(QObject& receiver, QEvent& event) override {
        const bool begins = event.type() == QEvent::MouseButtonPress;
        if (!begins && event.type() != QEvent::MouseButtonDblClick)
            return false;
        const auto& press = static_cast<const QSinglePointEvent&>(event);
        // For touches, only the items get mouse events, and not the window.
        if (press.button() != Qt::LeftButton ||
            press.pointingDevice()->type() == QInputDevice::DeviceType::TouchScreen)
            return false;
        if (auto* const item = qobject_cast<QQuickItem*>(&receiver))
            return !reaches(*item);
        // The window gets the event before its items.
        const auto* const window = qobject_cast<QQuickWindow*>(&receiver);
        if (!window)
            return false;
        if (begins)
            begin(press, *window);
        return isSecond && std::ranges::any_of(pagesOver(*window), [this](const auto& page) {
                   return std::ranges::find(pages, page) == pages.end();
               });
    }

    void begin(const QSinglePointEvent& press, const QQuickWindow& window) {
        const auto& hints = *QGuiApplication::styleHints();
        const auto way = (press.globalPosition() - place).toPoint();
        const bool isNear =
            std::max(std::abs(way.x()), std::abs(way.y())) <= hints.mouseDoubleClickDistance();
        const bool isSoon = press.timestamp() - time < quint64(hints.mouseDoubleClickInterval());
        time = press.timestamp();
        place = press.globalPosition();
        // If the first click only closed a menu, it hasn't reached any item.
        isSecond = isNear && isSoon && !reached.empty();
        if (isSecond)
            return;
        reached.clear();
        pages = pagesOver(window);
    }

    bool reaches(QQuickItem& item) {
        const Target target{&item, ButtonIdentity::of(item)};
        if (isSecond)
            return std::ranges::find(reached, target) != reached.end();
        reached.push_back(target);
        return true;
    }

    quint64 time = 0;
    QPointF place;
    /// Whether this is the second click of a series, or a later one.
    bool isSecond = false;
    /// The items that the first press has reached, from top to bottom.
    std::vector<Target> reached;
    /// The popups that were open at the first press. The second one doesn't close any others, because they
    /// have only just opened.
    std::vector<QPointer<QObject>> pages;
};

} // namespace

void keepDoubleClicksOnOneTarget() {
    QCoreApplication::instance()->installEventFilter(new DoubleClicks(QCoreApplication::instance()));
}
