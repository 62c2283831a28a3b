#include "MessageTextStyle.h"

#include "ColouredEmoji.h"
#include "LinkWords.h"
#include "Look.h"
#include "PhoneNumberMarks.h"

#include <QFontMetricsF>
#include <QTextBlock>
#include <QTextDocument>
#include <algorithm>
#include <cmath>

namespace {

constexpr int markerGap = 6;
constexpr int nestedIndent = 12;
constexpr int lettersOfTab = 4;
/// Qt puts the baseline at this fraction of a line with a fixed height.
constexpr qreal baseline = 0.8;

void insertText(QTextCursor& cursor, const QString& text, const QTextCharFormat& letters) {
    qsizetype written = 0;
    for (const auto& emoji : ColouredEmoji::in(text)) {
        auto coloured = letters;
        coloured.setFontFamilies({emojiFamily});
        cursor.insertText(text.sliced(written, emoji.start - written), letters);
        cursor.insertText(emoji.shown(text), coloured);
        written = emoji.start + emoji.length;
    }
    cursor.insertText(text.sliced(written), letters);
}

/// Like `insertText`, but begins a new block at each line break. Lines of the same block can't have their own
/// directions.
void insertLines(QTextCursor& cursor, const QString& text, const QTextCharFormat& letters) {
    const auto lines = text.split(QChar::LineSeparator);
    insertText(cursor, lines.front(), letters);
    for (const auto& line : lines.sliced(1)) {
        auto format = cursor.blockFormat();
        format.setTopMargin(0);
        format.setTextIndent(0);
        cursor.insertBlock(format, letters);
        insertText(cursor, line, letters);
    }
}

/// Gives each line its own direction. A `TextEdit` would give them all the direction of the first one, or
/// that of the keyboard layout if there are no letters. Phone numbers would be reversed.
void setDirections(const QTextDocument& document) {
    for (auto line = document.begin(); line.isValid(); line = line.next()) {
        const auto direction = MessageTextStyle::directionOf(line.text());
        if (line.blockFormat().layoutDirection() == direction)
            continue;
        QTextBlockFormat directed;
        directed.setLayoutDirection(direction);
        QTextCursor(line).mergeBlockFormat(directed);
    }
}

} // namespace

int MessageTextStyle::lineHeight() const {
    return int(std::ceil(QFontMetricsF(font).height())) + leading;
}

qreal MessageTextStyle::lineGap() const {
    return lineHeight() * baseline - QFontMetricsF(font).ascent();
}

QTextBlockFormat MessageTextStyle::block() const {
    QTextBlockFormat format;
    format.setLineHeight(lineHeight(), QTextBlockFormat::FixedHeight);
    return format;
}

Qt::LayoutDirection MessageTextStyle::directionOf(const QString& text) {
    return text.isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight;
}

QFont MessageTextStyle::markerFont(const QString& text) const {
    auto letters = font;
    // Otherwise, one of the checkboxes would be an emoji, and the other not.
    if (text == u"☑" || text == u"☐")
        letters.setFamilies({QStringLiteral("Noto Sans Symbols2")});
    return letters;
}

qreal MessageTextStyle::widthOfMarker(const StyledText::Paragraph& paragraph) const {
    const QFontMetricsF letters(markerFont(paragraph.marker));
    if (paragraph.digits == 0)
        return letters.horizontalAdvance(paragraph.marker);
    // Digits can have different widths.
    qreal widest = 0;
    for (char16_t digit = u'0'; digit <= u'9'; ++digit)
        widest = std::max(widest, letters.horizontalAdvance(QChar(digit)));
    return paragraph.digits * widest + letters.horizontalAdvance(u'.');
}

QTextCharFormat MessageTextStyle::lettersOf(StyledText::Style style) const {
    QTextCharFormat letters;
    if (style != StyledText::Style::body)
        letters.setFontWeight(QFont::DemiBold);
    if (style == StyledText::Style::title)
        letters.setProperty(QTextFormat::FontPixelSize, font.pixelSize() + 1);
    return letters;
}

QTextBlockFormat MessageTextStyle::blockOf(const StyledText::Paragraph& paragraph) const {
    qreal itemIndent = 0;
    if (!paragraph.marker.isEmpty())
        itemIndent = std::ceil(widthOfMarker(paragraph)) + markerGap;
    auto format = block();
    const qreal margin = paragraph.depth * nestedIndent + itemIndent;
    format.setLayoutDirection(directionOf(plainText(paragraph.runs)));
    if (format.layoutDirection() == Qt::RightToLeft) {
        format.setAlignment(Qt::AlignRight | Qt::AlignAbsolute);
        format.setRightMargin(margin);
    } else {
        format.setAlignment(Qt::AlignLeft | Qt::AlignAbsolute);
        format.setLeftMargin(margin);
    }
    if (!paragraph.marker.isEmpty() && !paragraph.continuesItem) {
        format.setTextIndent(-itemIndent);
        format.setTabPositions({QTextOption::Tab(itemIndent, QTextOption::LeftTab)});
    }
    return format;
}

void MessageTextStyle::write(QTextCursor& cursor, const StyledText& text) const {
    auto option = cursor.document()->defaultTextOption();
    option.setTabStopDistance(lettersOfTab * QFontMetricsF(font).horizontalAdvance(u'0'));
    cursor.document()->setDefaultTextOption(option);
    bool first = true;
    for (const auto& paragraph : text.paragraphs) {
        auto format = blockOf(paragraph);
        const auto letters = lettersOf(paragraph.style);
        if (first) {
            cursor.setBlockFormat(format);
        } else {
            format.setTopMargin(paragraphGap - leading);
            cursor.insertBlock(format, letters);
        }
        first = false;
        if (!paragraph.marker.isEmpty() && !paragraph.continuesItem) {
            QTextCharFormat quiet;
            quiet.setForeground(marker);
            quiet.setFontFamilies(markerFont(paragraph.marker).families());
            // In right-to-left lines, tabs have no width.
            const bool rightToLeft = format.alignment() & Qt::AlignRight;
            cursor.insertText(paragraph.marker + (rightToLeft ? QChar(0x2002) : QChar('\t')), quiet);
        }
        write(cursor, paragraph.runs, letters);
    }
    setDirections(*cursor.document());
}

void MessageTextStyle::write(QTextCursor& cursor, const MarkdownInlines& runs,
                             const QTextCharFormat& base) const {
    const bool hasRightToLeft = std::ranges::any_of(plainText(runs), [](QChar letter) {
        return letter.direction() == QChar::DirR || letter.direction() == QChar::DirAL;
    });
    for (const auto& run : runs) {
        auto letters = base;
        if (run.traits & MarkdownTrait::bold)
            letters.setFontWeight(base.fontWeight() == QFont::DemiBold ? QFont::Bold : QFont::DemiBold);
        if (run.traits & MarkdownTrait::italic)
            letters.setFontItalic(true);
        if (run.traits & MarkdownTrait::strikethrough)
            letters.setFontStrikeOut(true);
        if (run.traits & MarkdownTrait::code) {
            letters.setFontFamilies({codeFamily});
            letters.setProperty(QTextFormat::FontPixelSize, font.pixelSize() - 1);
        }
        if (run.link) {
            letters.setAnchor(true);
            letters.setAnchorHref(QString::fromUtf8(run.link->toEncoded()));
            letters.setToolTip(LinkWords::hiddenAddress(run.text, *run.link));
            letters.setForeground(link);
            letters.setFontUnderline(true);
        }
        insertLines(cursor, hasRightToLeft ? withPhoneNumberMarks(run.text) : run.text, letters);
    }
}
