#include "EscapeHandler.h"

#include <algorithm>

namespace {

/// In the order in which they became available.
std::vector<EscapeHandler*> waiting;

/// Returns whether the item is on a page that is already sliding out.
bool isLeaving(const QQuickItem* item) {
    while (item && !item->property("leaving").toBool())
        item = item->parentItem();
    return item;
}

} // namespace

EscapeHandler::EscapeHandler() {
    available.onChange(this, [this] {
        if (available)
            waiting.push_back(this);
        else
            std::erase(waiting, this);
    });
}

EscapeHandler::~EscapeHandler() {
    std::erase(waiting, this);
}

void EscapeHandler::select() const {
    const auto last = std::find_if(waiting.rbegin(), waiting.rend(), [this](const EscapeHandler* handler) {
        return handler->place->window() == place->window() && !isLeaving(handler->place);
    });
    if (last != waiting.rend())
        Q_EMIT(*last)->selected();
}

#include "moc_EscapeHandler.cpp"
