#pragma once

#include "MarkdownDocument.h"

#include <QCache>

/// The parsed texts of a chat's messages: their views are made anew many times while the chat is open.
class MessageDocuments {
public:
    const MarkdownDocument& documentFor(const QString& text);

private:
    QCache<QString, MarkdownDocument> documents{128};
};
