#pragma once

#include "Belongings.h"
#include "MarkdownDocument.h"

#include <QCache>

class Conversation;

/// Caches the parsed texts of a chat's messages, because their views are created many times while the chat is
/// open.
class MessageDocuments : public Belonging {
public:
    MessageDocuments() = default;
    explicit MessageDocuments(const Conversation&) {}

    const MarkdownDocument& documentFor(const QString& text);

private:
    QCache<QString, MarkdownDocument> documents{128};
};
