#include "TableWriter.h"

#include <QAbstractTextDocumentLayout>
#include <QTextDocument>
#include <QTextTable>
#include <algorithm>
#include <cmath>

namespace {

constexpr qreal padding = 6;
constexpr qreal maxCellWidth = 240;

const MarkdownInlines& cellAt(const MarkdownTable& table, int row, int column) {
    static const MarkdownInlines empty;
    const auto& cells = row == 0 ? table.header : table.rows[size_t(row) - 1];
    return size_t(column) < cells.size() ? cells[size_t(column)] : empty;
}

QTextCharFormat lettersOf(int row) {
    QTextCharFormat letters;
    if (row == 0)
        letters.setFontWeight(QFont::DemiBold);
    return letters;
}

bool isRightToLeft(const MarkdownTable::Row& header) {
    QString names;
    for (const auto& cell : header)
        names += plainText(cell);
    return names.isRightToLeft();
}

/// Returns the width of the column's widest cell without line breaks, up to a limit.
qreal widthOf(const MarkdownTable& table, int column, const MessageTextStyle& look) {
    QTextDocument scratch;
    scratch.setUndoRedoEnabled(false);
    scratch.setDefaultFont(look.font);
    scratch.setDocumentMargin(0);
    QTextCursor cursor(&scratch);
    cursor.beginEditBlock();
    for (int row = 0; row <= int(table.rows.size()); ++row) {
        if (row > 0)
            cursor.insertBlock();
        look.write(cursor, cellAt(table, row, column), lettersOf(row));
    }
    cursor.endEditBlock();
    return std::min(std::ceil(scratch.idealWidth()), maxCellWidth);
}

} // namespace

void TableWriter::componentComplete() {
    follow(table);
    TextWriter::componentComplete();
}

void TableWriter::write(QTextCursor& cursor, const MessageTextStyle& look) {
    auto content = table.value().value<MarkdownTable>();
    const int columns = int(content.columnCount());
    if (columns == 0)
        return;
    auto block = look.block();
    rightToLeft = isRightToLeft(content.header);
    if (rightToLeft) {
        std::ranges::reverse(content.header);
        std::ranges::for_each(content.rows, std::ranges::reverse);
    }
    block.setAlignment((rightToLeft ? Qt::AlignRight : Qt::AlignLeft) | Qt::AlignAbsolute);
    QList<QTextLength> widths;
    qreal whole = 0;
    for (int column = 0; column < columns; ++column) {
        const qreal width = widthOf(content, column, look) + 2 * padding;
        widths.append(QTextLength(QTextLength::FixedLength, width));
        whole += width;
    }
    view->setWidth(whole);

    QTextTableFormat format;
    format.setCellSpacing(0);
    format.setBorder(0);
    format.setColumnWidthConstraints(widths);
    auto* grid = cursor.insertTable(int(content.rows.size()) + 1, columns, format);
    QTextTableCellFormat room;
    room.setLeftPadding(padding);
    room.setRightPadding(padding);
    room.setTopPadding(padding - look.lineGap());
    room.setBottomPadding(padding - (MessageTextStyle::leading - look.lineGap()));
    for (int row = 0; row < grid->rows(); ++row) {
        for (int column = 0; column < columns; ++column) {
            auto cell = grid->cellAt(row, column);
            cell.setFormat(room);
            const auto& text = cellAt(content, row, column);
            block.setLayoutDirection(MessageTextStyle::directionOf(plainText(text)));
            auto place = cell.firstCursorPosition();
            place.setBlockFormat(block);
            look.write(place, text, lettersOf(row));
        }
    }
}

void TableWriter::fit() {
    // `PaintedTable` paints the text instead.
    view->setFlag(QQuickItem::ItemHasContents, false);
    view->setFlag(QQuickItem::ItemObservesViewport, false);
    width = view->width();
    QVariantList found;
    const auto frames = document().rootFrame()->childFrames();
    auto* grid = frames.isEmpty() ? nullptr : qobject_cast<QTextTable*>(frames.front());
    const int rows = grid ? grid->rows() : 0;
    const auto* layout = document().documentLayout();
    const auto topOf = [&](int row) {
        const auto cell = grid->cellAt(row, 0);
        return layout->blockBoundingRect(cell.firstCursorPosition().block()).top() -
               cell.format().toTableCellFormat().topPadding();
    };
    const qreal end = grid ? layout->frameBoundingRect(grid).bottom() : 0;
    for (int row = 0; row < rows; row += 2) {
        const qreal top = topOf(row);
        const qreal next = row + 1 < rows ? topOf(row + 1) : end;
        found.append(QVariantMap{{"top", top}, {"height", next - top}});
    }
    stripes = found;
    height = end;
}

#include "moc_TableWriter.cpp"
