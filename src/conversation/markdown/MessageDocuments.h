#pragma once

#include "Belongings.h"
#include "MarkdownDocument.h"

#include <QCache>

class Conversation;

/// The parsed texts of a chat's messages: their views are made anew many times while the chat is open.
class MessageDocuments : public Belonging {
public:
    MessageDocuments() = default;
    explicit MessageDocuments(const Conversation&) {}

    const MarkdownDocument& documentFor(const QString& text);

private:
    QCache<QString, MarkdownDocument> documents{128};
};
