#include "TranscriptRow.h"

void TranscriptRow::show(const RowContent& content, int width) {
    const auto& time = content.time;
    Qt::beginPropertyUpdateGroup();
    paneWidth = width;
    date = time && time->date ? *time->date : QDateTime();
    showsTime = time && time->showTime;
    grouped = time && time->grouped;
    startsUnread = content.startsUnread;
    outgoing = content.outgoing;
    highlighted = content.highlighted;
    selecting = content.selected.has_value();
    selected = content.selected.value_or(false);
    send = content.send;
    message = content.message;
    Qt::endPropertyUpdateGroup();
}

#include "moc_TranscriptRow.cpp"
