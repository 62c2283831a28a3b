#include "LaidOutText.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <algorithm>
#include <cmath>

LaidOutText::LaidOutText() {
    document.setDocumentMargin(0);
    document.setUndoRedoEnabled(false);
}

void LaidOutText::write(const StyledText& text, const MessageTextStyle& look) {
    // Without a page size, the document isn't laid out after each change, but only once in `fit`.
    document.setPageSize({0, 0});
    document.setDefaultFont(look.font);
    document.clear();
    QTextCursor cursor(&document);
    cursor.beginEditBlock();
    look.write(cursor, text);
    cursor.endEditBlock();
    lineGap = look.lineGap();
    rightToLeft = std::ranges::any_of(
        text.paragraphs, [](const auto& paragraph) { return plainText(paragraph.runs).isRightToLeft(); });
}

void LaidOutText::fit(qreal widest) {
    document.setTextWidth(widest);
    const qreal width = std::ceil(document.idealWidth());
    // Right-to-left lines start at the right edge, so that has to be where the text ends.
    if (rightToLeft)
        document.setTextWidth(width);
    laidOut = {width, document.size().height() - MessageTextStyle::leading};
}

QTextCursor LaidOutText::select(const Part& part) const {
    QTextCursor cursor(const_cast<QTextDocument*>(&document));
    cursor.setPosition(std::clamp(part.from, 0, end()));
    cursor.setPosition(std::clamp(part.to, 0, end()), QTextCursor::KeepAnchor);
    return cursor;
}

QImage LaidOutText::paint(qreal scale, const Colors& colors, const Part& selected) const {
    QImage image(QSize(int(std::ceil((laidOut.width() + 2 * margin) * scale)),
                       int(std::ceil((laidOut.height() + 2 * margin) * scale))),
                 QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(scale);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.translate(margin, margin - lineGap);
    QAbstractTextDocumentLayout::PaintContext context;
    context.palette.setColor(QPalette::Text, colors.text);
    if (selected.from != selected.to) {
        QTextCharFormat marked;
        marked.setBackground(colors.selection);
        marked.setForeground(colors.selectedText);
        context.selections = {{select(selected), marked}};
    }
    document.documentLayout()->draw(&painter, context);
    return image;
}

QString LaidOutText::linkAt(const QPointF& place) const {
    return document.documentLayout()->anchorAt(place + QPointF(0, lineGap));
}

QString LaidOutText::hiddenAddress(const QPointF& place) const {
    return document.documentLayout()->formatAt(place + QPointF(0, lineGap)).toCharFormat().toolTip();
}

int LaidOutText::positionAt(const QPointF& place) const {
    return document.documentLayout()->hitTest(place + QPointF(0, lineGap), Qt::FuzzyHit);
}

LaidOutText::Part LaidOutText::wordAt(int position) const {
    auto cursor = select({position, position});
    cursor.select(QTextCursor::WordUnderCursor);
    return {cursor.selectionStart(), cursor.selectionEnd()};
}

QString LaidOutText::words(const Part& part) const {
    auto words = select(part).selectedText();
    return words.replace(QChar::ParagraphSeparator, u'\n').replace(QChar::LineSeparator, u'\n');
}
