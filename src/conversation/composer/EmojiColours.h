#pragma once

#include <QSyntaxHighlighter>

/// Shows emoji in colour while a text is being edited.
class EmojiColours final : public QSyntaxHighlighter {
public:
    using QSyntaxHighlighter::QSyntaxHighlighter;

protected:
    void highlightBlock(const QString& text) override;
};
