#pragma once

#include <QSyntaxHighlighter>

/// Draws emoji in colour where a text is written.
class EmojiColours final : public QSyntaxHighlighter {
public:
    using QSyntaxHighlighter::QSyntaxHighlighter;

protected:
    void highlightBlock(const QString& text) override;
};
