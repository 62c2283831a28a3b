#include "ChatLinks.h"

#include "Desktop.h"
#include "LinkDestination.h"

void ChatLinks::open(const QUrl& link, const QString& conversation) {
    if (!LinkDestination::of(link))
        openAddress(link);
    else if (session.token())
        Q_EMIT pageWanted(link, conversation);
}

#include "moc_ChatLinks.cpp"
