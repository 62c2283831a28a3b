#include "MessageUnderMouse.h"

#include "Aim.h"
#include "TranscriptRow.h"

void MessageUnderMouse::look(QQuickItem* list, const QPointF& at) {
    bubble = nullptr;
    attachment = -1;
    sender = false;
    // The rows lie in an item without a size.
    auto* item = list->childItems().value(0);
    auto point = item ? list->mapToItem(item, at) : at;
    while (item) {
        auto* const inner = item->childAt(point.x(), point.y());
        if (!inner)
            break;
        point = item->mapToItem(inner, point);
        item = inner;
        const auto* const row = item->property("row").value<TranscriptRow*>();
        if (row && row->message.value())
            bubble = item;
        if (const auto place = item->property("attachment"); bubble && place.isValid())
            attachment = place.toInt();
        sender = sender || item->property("isSender").toBool();
    }
    if (bubble && hasJustSlidUnder(*bubble, list->mapToScene(at)))
        bubble = nullptr;
}

#include "moc_MessageUnderMouse.cpp"
