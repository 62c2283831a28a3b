#include "ChatHistoryNotifier.h"

void ChatHistoryNotifier::end() {
    SessionPart::end();
    Q_EMIT sessionOver();
}

#include "moc_ChatHistoryNotifier.cpp"
