#pragma once

#include "Session.h"

#include <QUrl>

/// Opens the links in messages. Some lead to a page of the program, which the view of the chat then shows.
class ChatLinks : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    void open(const QUrl& link, const QString& conversation);

Q_SIGNALS:
    void pageWanted(const QUrl& link, const QString& conversation);
};
