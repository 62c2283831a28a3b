#include "MarkdownDocument.h"

#include <QCoreApplication>
#include <QRegularExpression>
#include <algorithm>

QString plainText(const MarkdownInlines& runs) {
    QString text;
    for (const auto& run : runs)
        text += run.text;
    return text;
}

size_t MarkdownTable::columnCount() const {
    auto count = std::max(alignments.size(), header.size());
    for (const auto& row : rows)
        count = std::max(count, row.size());
    return count;
}

namespace {

struct Preview {
    QString operator()(const MarkdownParagraph& paragraph) const { return plainText(paragraph.runs); }
    QString operator()(const MarkdownHeading& heading) const { return plainText(heading.runs); }
    QString operator()(const MarkdownCode& code) const { return code.code; }
    QString operator()(const MarkdownTable& table) const {
        QStringList cells;
        for (const auto& cell : table.header)
            cells += plainText(cell);
        for (const auto& row : table.rows)
            for (const auto& cell : row)
                cells += plainText(cell);
        return cells.join(' ');
    }
    QString operator()(const MarkdownImage& image) const {
        return image.alt.isEmpty() ? QCoreApplication::translate("MarkdownDocument", "Photo") : image.alt;
    }
    QString operator()(const ComputerFileReference& file) const {
        return file.label.isEmpty() ? file.path : file.label;
    }
    QString operator()(const MarkdownRule&) const { return {}; }
};

struct Speech : Preview {
    using Preview::operator();
    QString operator()(const MarkdownTable& table) const {
        QStringList lines(lineOf(table.header));
        for (const auto& row : table.rows)
            lines += lineOf(row);
        return lines.join('\n');
    }

private:
    static QString lineOf(const MarkdownTable::Row& row) {
        QStringList cells;
        for (const auto& cell : row)
            cells += plainText(cell);
        return cells.join(", ");
    }
};

/// The marker of a list item as it is read aloud.
QString spokenMark(const MarkdownList& list, const MarkdownListItem& item) {
    if (item.isChecked)
        return *item.isChecked ? QCoreApplication::translate("MarkdownDocument", "Done:")
                               : QCoreApplication::translate("MarkdownDocument", "Not done:");
    return list.start ? QString::number(*list.start + item.index) + '.' : QString();
}

QString previewOf(const std::vector<MarkdownBlock>& blocks) {
    QStringList texts;
    for (const auto& block : blocks)
        if (const auto line = std::visit(Preview(), block.content); !line.isEmpty())
            texts += line;
    return texts.join(' ');
}

QString inOneLine(const QString& text) {
    static const QRegularExpression lineBreak("[\\n\\v\\f\\r\\x{85}\\x{2028}\\x{2029}]+");
    return text.split(lineBreak, Qt::SkipEmptyParts).join(' ');
}

/// Returns whether the text surely has no formatting. That is true for most messages, and much faster than
/// parsing them.
bool isPlain(QStringView text) {
    const auto isMark = [](QChar letter) {
        const bool isSafe =
            letter > u'\x7f' ? letter.isPunct() : QStringView(u" .,:;!?'\"()-").contains(letter);
        return !isSafe && !letter.isLetterOrNumber();
    };
    return !text.isEmpty() && text.front().isLetter() && !text.contains(u"  ") &&
           std::ranges::none_of(text, isMark);
}

} // namespace

QString MarkdownDocument::preview(const QString& text) {
    if (const auto line = text.trimmed(); isPlain(line))
        return line;
    const auto preview = previewOf(parse(text, false).blocks);
    return inOneLine(preview.isEmpty() ? text : preview);
}

QString MarkdownDocument::quote(const QString& text) {
    auto blocks = parse(text, false).blocks;
    std::erase_if(blocks, [](const MarkdownBlock& block) {
        return std::holds_alternative<MarkdownCode>(block.content);
    });
    const auto words = previewOf(blocks);
    return words.isEmpty() ? preview(text).simplified() : inOneLine(words).simplified();
}

QString MarkdownDocument::spoken() const {
    QStringList lines;
    int lastItem = 0;
    for (const auto& block : blocks) {
        const auto text = std::visit(Speech(), block.content);
        if (text.isEmpty())
            continue;
        QStringList words;
        const MarkdownList* list = nullptr;
        for (const auto& container : block.containers) {
            if (const auto* const around = std::get_if<MarkdownList>(&container))
                list = around;
            const auto* const item = std::get_if<MarkdownListItem>(&container);
            // Only the first block of an item has a marker.
            if (!item || item->id <= lastItem)
                continue;
            lastItem = item->id;
            if (const auto mark = spokenMark(*list, *item); !mark.isEmpty())
                words += mark;
        }
        lines += (words << text).join(' ');
    }
    return lines.join('\n');
}
