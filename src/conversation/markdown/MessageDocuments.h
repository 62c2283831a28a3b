#pragma once

#include "MarkdownDocument.h"
#include "PartRegistry.h"

#include <QCache>

class Conversation;

/// Caches the parsed texts of a chat's messages, because their views are created many times while the chat is
/// open.
class MessageDocuments : public OwnedPart {
public:
    MessageDocuments() = default;
    explicit MessageDocuments(const Conversation&) {}

    const MarkdownDocument& documentFor(const QString& text);

private:
    QCache<QString, MarkdownDocument> documents{128};
};
