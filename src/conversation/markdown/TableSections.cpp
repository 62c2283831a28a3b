#include "TableSections.h"

#include "TableSection.h"

#include <QTextDocument>
#include <algorithm>
#include <cmath>
#include <functional>

namespace {

constexpr qreal maxCellWidth = 240;

/// Returns the width of the column's widest cell without line breaks, up to a limit. Only measures the
/// longest cells, as many as `maxCost` allows.
qreal widthOf(const std::vector<MarkdownTable::Row>& rows, size_t column, qsizetype maxCost,
              const MessageTextStyle& look) {
    std::vector<std::pair<qsizetype, size_t>> cells;
    for (size_t row = 0; row < rows.size(); ++row)
        cells.emplace_back(StyledText::layoutCost(rows[row][column]), row);
    std::ranges::sort(cells, std::greater());
    if (cells.front().first > maxCost)
        return maxCellWidth;
    QTextDocument scratch;
    scratch.setUndoRedoEnabled(false);
    scratch.setDefaultFont(look.font);
    scratch.setDocumentMargin(0);
    QTextCursor cursor(&scratch);
    cursor.beginEditBlock();
    for (const auto& [cost, row] : cells) {
        maxCost -= cost;
        if (maxCost < 0)
            break;
        if (!scratch.isEmpty())
            cursor.insertBlock();
        look.write(cursor, rows[row][column], TableSection::lettersOf(row == 0));
    }
    cursor.endEditBlock();
    return std::min(std::ceil(scratch.idealWidth()), maxCellWidth);
}

bool isRightToLeft(const MarkdownTable::Row& header) {
    QString names;
    for (const auto& cell : header)
        names += plainText(cell);
    return names.isRightToLeft();
}

/// Returns how many rows from `first` on fit into a section. The number is even, because every other row has
/// a background.
size_t rowsOfSection(const std::vector<MarkdownTable::Row>& rows, size_t first) {
    constexpr size_t maxCells = 300;
    constexpr qsizetype maxLetters = 1500;
    size_t cells = 0;
    qsizetype letters = 0;
    size_t end = first;
    while (end < rows.size() && ((cells < maxCells && letters < maxLetters) || (end - first) % 2 != 0)) {
        cells += rows[end].size();
        for (const auto& cell : rows[end])
            letters += StyledText::layoutCost(cell);
        ++end;
    }
    return end - first;
}

} // namespace

void TableSections::componentComplete() {
    const auto follow = [this](auto& property) {
        changes.push_back(property.addNotifier([this] { split(); }));
    };
    follow(table);
    follow(font);
    follow(codeFamily);
    split();
}

void TableSections::split() {
    auto content = table.value().value<MarkdownTable>();
    const auto columns = content.columnCount();
    if (columns == 0) {
        entries = QVariantList();
        return;
    }
    auto rows = std::move(content.rows);
    rows.insert(rows.begin(), std::move(content.header));
    const bool isReversed = isRightToLeft(rows.front());
    for (auto& row : rows) {
        row.resize(columns);
        if (isReversed)
            std::ranges::reverse(row);
    }
    const MessageTextStyle look{.font = font, .codeFamily = codeFamily, .link = {}, .marker = {}};
    constexpr qsizetype maxCost = 10'000;
    QList<qreal> widths;
    for (size_t column = 0; column < columns; ++column)
        widths.append(widthOf(rows, column, maxCost / qsizetype(columns), look) + 2 * TableSection::padding);

    const qreal rowHeight = look.block().lineHeight() - MessageTextStyle::leading + 2 * TableSection::padding;
    QVariantList found;
    for (size_t first = 0; first < rows.size();) {
        const auto count = rowsOfSection(rows, first);
        const auto begin = std::make_move_iterator(rows.begin() + qsizetype(first));
        const TableSection section{.rows = {begin, begin + qsizetype(count)},
                                   .hasHeader = first == 0,
                                   .rightToLeft = isReversed,
                                   .widths = widths};
        QVariantMap entry{{"kind", "section"}, {"section", QVariant::fromValue(section)}};
        if (first > 0)
            entry["estimatedHeight"] = rowHeight * qreal(count);
        found.append(entry);
        first += count;
    }
    rightToLeft = isReversed;
    entries = found;
}

#include "moc_TableSections.cpp"
