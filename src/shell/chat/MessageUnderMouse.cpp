#include "MessageUnderMouse.h"

#include "Frontmost.h"
#include "MisplacedClicks.h"
#include "TranscriptRow.h"

void MessageUnderMouse::findMessage(QQuickItem* list, const QPointF& at) {
    bubble = nullptr;
    attachment = -1;
    sender = false;
    // The parent of the rows has no size.
    auto* const rows = list->childItems().value(0);
    if (!rows)
        return;
    bubble = frontmost(*rows, list->mapToItem(rows, at), [](const QQuickItem& item) {
        const auto* const row = item.property("row").value<TranscriptRow*>();
        return row && row->message.value();
    });
    if (!bubble)
        return;

    const auto inside = list->mapToItem(bubble, at);
    const auto* const file = frontmost(*bubble, inside, [](const QQuickItem& item) {
        return item.property("attachment").typeId() == QMetaType::Int;
    });
    attachment = file ? file->property("attachment").toInt() : -1;
    sender =
        frontmost(*bubble, inside, [](const QQuickItem& item) { return item.property("isSender").toBool(); });
    if (hasJustMovedUnder(*bubble, list->mapToScene(at)))
        bubble = nullptr;
}

#include "moc_MessageUnderMouse.cpp"
