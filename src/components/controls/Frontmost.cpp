#include "Frontmost.h"

#include <QQuickItem>
#include <algorithm>
#include <ranges>

QQuickItem* frontmost(QQuickItem& item, const QPointF& point,
                      const std::function<bool(const QQuickItem&)>& isWanted) {
    auto children = item.childItems();
    std::ranges::stable_sort(children, {}, &QQuickItem::z);
    for (auto* const child : children | std::views::reverse) {
        const auto inside = item.mapToItem(child, point);
        if (!child->isVisible() || !child->contains(inside))
            continue;
        if (auto* const found = frontmost(*child, inside, isWanted))
            return found;
    }
    return isWanted(item) ? &item : nullptr;
}
