#include "TranscriptRow.h"

#include "MessageRules.h"

void TranscriptRow::show(const RowContent& content, int width) {
    const auto& time = content.time;
    Qt::beginPropertyUpdateGroup();
    messageId = content.message ? (*content.message)->messageId : QString();
    paneWidth = width;
    date = time && time->date ? *time->date : QDateTime();
    showsTime = time && time->showTime;
    grouped = time && time->grouped;
    continued = content.continued;
    startsUnread = content.startsUnread;
    outgoing = content.outgoing;
    highlighted = content.highlighted;
    returnedPhoto = content.returnedPhoto;
    selecting = content.selected.has_value();
    selectable = selecting && content.message && ::selectable(**content.message);
    selected = selectable && *content.selected;
    send = content.send;
    message = content.message;
    Qt::endPropertyUpdateGroup();
}

#include "moc_TranscriptRow.cpp"
