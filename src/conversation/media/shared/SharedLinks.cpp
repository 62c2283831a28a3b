#include "SharedLinks.h"

#include "ChatMessage.h"
#include "MarkdownDocument.h"

#include <algorithm>

namespace {

struct Links {
    void add(const MarkdownInlines& runs) {
        for (const auto& run : runs) {
            const bool isWeb = run.link && (run.link->scheme() == u"http" || run.link->scheme() == u"https");
            if (isWeb && std::ranges::find(links, *run.link) == links.end())
                links.push_back(*run.link);
        }
    }
    void add(const MarkdownTable::Row& cells) {
        for (const auto& cell : cells)
            add(cell);
    }
    void operator()(const MarkdownParagraph& paragraph) { add(paragraph.runs); }
    void operator()(const MarkdownHeading& heading) { add(heading.runs); }
    void operator()(const MarkdownTable& table) {
        add(table.header);
        for (const auto& row : table.rows)
            add(row);
    }
    void operator()(const auto&) {}

    std::vector<QUrl> links;
};

} // namespace

std::vector<QUrl> sharedLinks(const ChatMessage& message) {
    if (!message.visible() || message.recalled())
        return {};
    const auto text = message.content.displayText();
    // Without these, there is no link. This avoids parsing most messages.
    if (!text.contains('.') && !text.contains(u"://"_qs))
        return {};
    Links links;
    const auto document = MarkdownDocument::parse(text, false);
    for (const auto& block : document.blocks)
        std::visit(links, block.content);
    return std::move(links.links);
}
