#include "TableWriter.h"

#include <QAbstractTextDocumentLayout>
#include <QTextDocument>
#include <QTextTable>
#include <numeric>

void TableWriter::componentComplete() {
    follow(section);
    TextWriter::componentComplete();
}

void TableWriter::write(QTextCursor& cursor, const MessageTextStyle& look) {
    const auto content = section.value().value<TableSection>();
    view->setWidth(std::accumulate(content.widths.begin(), content.widths.end(), 0.0));
    if (content.rows.empty())
        return;
    constexpr auto padding = TableSection::padding;
    auto block = look.block();
    block.setAlignment((content.rightToLeft ? Qt::AlignRight : Qt::AlignLeft) | Qt::AlignAbsolute);
    QList<QTextLength> widths;
    for (const auto width : content.widths)
        widths.append(QTextLength(QTextLength::FixedLength, width));

    QTextTableFormat format;
    format.setCellSpacing(0);
    format.setBorder(0);
    format.setColumnWidthConstraints(widths);
    auto* grid = cursor.insertTable(int(content.rows.size()), int(widths.size()), format);
    QTextTableCellFormat room;
    room.setLeftPadding(padding);
    room.setRightPadding(padding);
    room.setTopPadding(padding - look.lineGap());
    room.setBottomPadding(padding - (MessageTextStyle::leading - look.lineGap()));
    for (int row = 0; row < grid->rows(); ++row) {
        const auto letters = TableSection::lettersOf(content.hasHeader && row == 0);
        for (int column = 0; column < grid->columns(); ++column) {
            auto cell = grid->cellAt(row, column);
            cell.setFormat(room);
            const auto& text = content.rows[size_t(row)][size_t(column)];
            block.setLayoutDirection(MessageTextStyle::directionOf(plainText(text)));
            auto place = cell.firstCursorPosition();
            place.setBlockFormat(block);
            look.write(place, text, letters);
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
