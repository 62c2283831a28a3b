#include "MessageDocuments.h"

const MarkdownDocument& MessageDocuments::documentFor(const QString& text) {
    if (const auto* known = documents.object(text))
        return *known;
    auto* document = new MarkdownDocument(MarkdownDocument::parse(text, true));
    documents.insert(text, document);
    return *document;
}
