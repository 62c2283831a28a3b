#include "ChatNews.h"

void ChatNews::end() {
    SessionPart::end();
    Q_EMIT sessionOver();
}

#include "moc_ChatNews.cpp"
