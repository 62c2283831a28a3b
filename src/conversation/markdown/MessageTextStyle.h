#pragma once

#include "StyledText.h"

#include <QColor>
#include <QFont>
#include <QTextCursor>

/// The look of a message's text: its font, and the formatting of links, code and lists.
struct MessageTextStyle {
    /// How much higher than its font a line is, in pixels.
    static constexpr int leading = 3;
    static constexpr int paragraphGap = 7;

    QFont font;
    QString codeFamily;
    QColor link;
    /// The colour of bullets and numbers.
    QColor marker;

    /// The space above the letters of a line.
    qreal lineGap() const;
    QTextBlockFormat block() const;
    /// The direction of a line with this text. Numbers are written from left to right.
    static Qt::LayoutDirection directionOf(const QString& text);
    void write(QTextCursor& cursor, const StyledText& text) const;
    void write(QTextCursor& cursor, const MarkdownInlines& runs, const QTextCharFormat& base) const;

private:
    int lineHeight() const;
    QTextBlockFormat blockOf(const StyledText::Paragraph& paragraph) const;
    QFont markerFont(const QString& text) const;
    qreal widthOfMarker(const StyledText::Paragraph& paragraph) const;
    QTextCharFormat lettersOf(StyledText::Style style) const;
};
