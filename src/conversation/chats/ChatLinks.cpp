#include "ChatLinks.h"

#include "Desktop.h"
#include "LinkDestination.h"

void ChatLinks::open(const QUrl& link, const QString& room) {
    if (!LinkDestination::of(link))
        openAddress(link);
    else if (session.token())
        Q_EMIT pageWanted(link, room);
}

#include "moc_ChatLinks.cpp"
