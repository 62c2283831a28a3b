#include "EscapeTurn.h"

#include <algorithm>

namespace {

/// In the order in which they became available.
std::vector<EscapeTurn*> waiting;

/// Returns whether the item is on a page that is already sliding out.
bool isLeaving(const QQuickItem* item) {
    while (item && !item->property("leaving").toBool())
        item = item->parentItem();
    return item;
}

} // namespace

EscapeTurn::EscapeTurn() {
    change = waits.addNotifier([this] {
        if (waits)
            waiting.push_back(this);
        else
            std::erase(waiting, this);
    });
}

EscapeTurn::~EscapeTurn() {
    std::erase(waiting, this);
}

void EscapeTurn::give() const {
    const auto last = std::find_if(waiting.rbegin(), waiting.rend(), [this](const EscapeTurn* turn) {
        return turn->place->window() == place->window() && !isLeaving(turn->place);
    });
    if (last != waiting.rend())
        Q_EMIT(*last)->came();
}

#include "moc_EscapeTurn.cpp"
