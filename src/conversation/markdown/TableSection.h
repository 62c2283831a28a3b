#pragma once

#include "MarkdownDocument.h"

#include <QList>
#include <QTextCharFormat>

/// Some rows of a table, few enough to be laid out quickly.
struct TableSection {
    /// The space on each side of a cell's text.
    static constexpr qreal padding = 6;

    /// The cells from left to right.
    std::vector<MarkdownTable::Row> rows;
    /// The first row is the header of the table.
    bool hasHeader = false;
    bool rightToLeft = false;
    /// The widths of the columns, which are the same in all sections.
    QList<qreal> widths;
    bool operator==(const TableSection&) const = default;

    static QTextCharFormat lettersOf(bool header) {
        QTextCharFormat letters;
        if (header)
            letters.setFontWeight(QFont::DemiBold);
        return letters;
    }
};
