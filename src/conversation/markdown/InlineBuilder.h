#pragma once

#include "MarkdownDocument.h"

struct cmark_node;

/// Turns the inline part of a markdown tree into runs of text, images and files.
class InlineBuilder {
public:
    using Item = std::variant<MarkdownInline, MarkdownImage, ComputerFileReference>;
    struct Options {
        /// Web images become images, not text.
        bool allowImages = false;
        /// Files become items of their own, not runs.
        bool fileViews = false;
        bool preserveSoftBreaks = false;
    };

    static std::vector<Item> items(cmark_node* parent, const Options& options);
    /// Returns only the runs, after `finish`.
    static MarkdownInlines inlines(cmark_node* parent);
    /// Collapses white space, corrects misleading links, and creates links for addresses in the text.
    static MarkdownInlines finish(MarkdownInlines runs);

private:
    struct Style {
        MarkdownTraits traits;
        std::optional<QUrl> link;
        bool insideLink = false;
        int depth = 0;
    };

    explicit InlineBuilder(const Options& options)
        : options(options) {}
    void visitChildren(cmark_node* parent, const Style& style);
    void visit(cmark_node* node, Style style);
    void visitLink(cmark_node* node, Style style);
    void visitImage(cmark_node* node, const Style& style);
    void append(const MarkdownInline& run);
    void append(const QString& text, const Style& style);

    const Options options;
    std::vector<Item> found;
};
