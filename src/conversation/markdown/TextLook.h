#pragma once

#include "StyledText.h"

#include <QColor>
#include <QFont>
#include <QTextCursor>

/// How a message's text is set in a view: its font, and the marks of links, code and lists.
struct TextLook {
    /// By how much lines are higher than their letters.
    static constexpr int leading = 3;
    static constexpr int paragraphGap = 7;

    QFont font;
    QString codeFamily;
    QColor link;
    /// Of bullets and numbers.
    QColor marker;

    /// What lies above the letters of a line.
    qreal lineGap() const;
    QTextBlockFormat block() const;
    void write(QTextCursor& cursor, const StyledText& text) const;
    void write(QTextCursor& cursor, const MarkdownInlines& runs, const QTextCharFormat& base) const;

private:
    int lineHeight() const;
    QTextBlockFormat blockOf(const StyledText::Paragraph& paragraph) const;
    QFont markerFont(const QString& text) const;
    qreal widthOfMarker(const StyledText::Paragraph& paragraph) const;
    QTextCharFormat lettersOf(StyledText::Style style) const;
};
