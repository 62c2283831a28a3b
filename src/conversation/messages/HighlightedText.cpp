#include "HighlightedText.h"

#include "ColouredEmoji.h"
#include "Look.h"
#include "PhoneNumberMarks.h"
#include "PictureNode.h"
#include "SearchHighlight.h"

#include <QFontMetricsF>
#include <QGuiApplication>
#include <QPainter>
#include <QQuickWindow>
#include <QSGTexture>
#include <cmath>

namespace {

/// Some letters extend beyond their lines, so the picture is larger than the text by this much on each side.
constexpr int margin = 3;
/// The average width of letters, in pixels: it is rarely less than `common`, and never less than `narrowest`.
/// This limits how much of a long text is laid out.
constexpr int common = 5;
constexpr int narrowest = 2;
/// The minimum width for the layout if the item's width depends on its text.
constexpr qreal usualWidth = 600;
const QChar ellipsis(0x2026);

} // namespace

HighlightedText::HighlightedText(QQuickItem* parent)
    : QQuickItem(parent) {
    maximumLineCount = 1;
    setFlag(ItemHasContents);
}

void HighlightedText::componentComplete() {
    QQuickItem::componentComplete();
    text.onChange(this, &HighlightedText::arrange);
    query.onChange(this, &HighlightedText::arrange);
    maximumLineCount.onChange(this, &HighlightedText::arrange);
    fitsContent.onChange(this, &HighlightedText::arrange);
    look.onChange(this, &HighlightedText::arrange);
    weight.onChange(this, &HighlightedText::arrange);
    color.onChange(this, &HighlightedText::repaint);
    markedColor.onChange(this, &HighlightedText::arrange);
    markColor.onChange(this, &HighlightedText::arrange);
    arrange();
}

HighlightedText::Layout HighlightedText::layout(const QString& words, qsizetype start,
                                                QTextOption::WrapMode wrap) const {
    auto layout = std::make_unique<QTextLayout>(words, font);
    QTextOption option(Qt::AlignLeft | Qt::AlignAbsolute);
    option.setTextDirection(text.value().isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight);
    option.setWrapMode(wrap);
    layout->setTextOption(option);
    auto formats = marks;
    for (auto& mark : formats)
        mark.start -= int(start);
    layout->setFormats(formats);
    layout->beginLayout();
    return layout;
}

/// Returns as much of the text as fits into one line with an ellipsis.
HighlightedText::Layout HighlightedText::lastLine(const QString& words, qsizetype start) const {
    const auto whole = layout(words, start, QTextOption::WrapAnywhere);
    auto line = whole->createLine();
    line.setLineWidth(width() - QFontMetricsF(font).horizontalAdvance(ellipsis));
    auto shown = words.left(line.textLength());
    whole->endLayout();
    while (!shown.isEmpty() && shown.back().isSpace())
        shown.chop(1);

    auto cut = layout(shown + ellipsis, start, QTextOption::NoWrap);
    cut->createLine().setLineWidth(width());
    cut->endLayout();
    return cut;
}

/// Returns the width that the text needs. This doesn't depend on the item's width, which may be bound to it.
qreal HighlightedText::naturalWidth(const QString& words) const {
    const auto last = lines->lineAt(lines->lineCount() - 1);
    if (lines->lineCount() == 0 || last.textStart() + last.textLength() >= words.size())
        return lines->maximumWidth();
    const auto whole = layout(words, 0, QTextOption::NoWrap);
    whole->createLine();
    whole->endLayout();
    return whole->maximumWidth();
}

/// Returns the beginning of the text, and sets `marks` to the font of its emoji.
QString HighlightedText::words(qsizetype length) {
    const auto whole = withPhoneNumberMarks(text.value().left(length).replace('\n', ' '));
    marks.clear();
    QTextCharFormat coloured;
    coloured.setFontFamilies({emojiFamily});
    QString words;
    qsizetype written = 0;
    for (const auto& emoji : ColouredEmoji::in(whole)) {
        words += QStringView(whole).sliced(written, emoji.start - written);
        const auto shown = emoji.shown(whole);
        marks.push_back({int(words.size()), int(shown.size()), coloured});
        words += shown;
        written = emoji.start + emoji.length;
    }
    return words + whole.sliced(written);
}

void HighlightedText::arrange() {
    if (!isComponentComplete())
        return;
    const auto look = this->look.value();
    font = QGuiApplication::font();
    font.setFamily(look["family"].toString());
    font.setPixelSize(std::max(1, look["size"].toInt()));
    font.setWeight(QFont::Weight(weight.value()));
    font.setLetterSpacing(QFont::AbsoluteSpacing, look["tracking"].toReal());
    const int maximum = std::max(1, maximumLineCount.value());
    const auto room = qsizetype(fitsContent ? std::max(width(), usualWidth) : width()) * maximum;
    // Lay out as few letters as possible, because looking them up in the font takes nearly all of the time.
    if (fitsContent || !fill(room / common, maximum))
        fill(room / narrowest, maximum);
    if (fitsContent)
        setImplicitWidth(std::ceil(naturalWidth(lines->text())));
    setImplicitHeight(std::max(lines->lineCount(), 1) * look["line"].toReal() - look["extra"].toReal());
    // Use the ascent of the text's own letters, because Chinese ones are lower in their line. Round it to
    // whole pixels.
    const qreal ascent = lines->lineCount() > 0 ? lines->lineAt(0).ascent() : QFontMetricsF(font).ascent();
    setBaselineOffset(std::round(ascent));
    verticalShift = baselineOffset() - ascent;
    repaint();
}

/// Lays out the beginning of the text. Returns false if there is space for more of it.
bool HighlightedText::fill(qsizetype length, int maximum) {
    const auto words = this->words(length);
    QTextCharFormat marked;
    marked.setFontWeight(QFont::DemiBold);
    marked.setForeground(markedColor.value());
    marked.setBackground(markColor.value());
    for (const auto& [start, length] : searchHighlight(words, query))
        marks.push_back({int(start), int(length), marked});

    cut.reset();
    lines = layout(words, 0, QTextOption::WrapAtWordBoundaryOrAnywhere);
    for (int count = 0; count < maximum; ++count) {
        auto line = lines->createLine();
        if (!line.isValid())
            break;
        line.setLineWidth(width());
        line.setPosition({0, count * look.value()["line"].toReal()});
        if (width() > 0 && count == maximum - 1 && line.textStart() + line.textLength() < words.size())
            cut = lastLine(words.sliced(line.textStart()), line.textStart());
    }
    lines->endLayout();
    // Right-to-left texts are aligned to the right, except for single lines, which are aligned with those
    // around them.
    if (lines->lineCount() > 1 && text.value().isRightToLeft())
        for (int count = 0; count < lines->lineCount(); ++count) {
            auto line = lines->lineAt(count);
            line.setPosition({width() - line.naturalTextWidth(), line.y()});
        }
    return cut || length >= text.value().size();
}

void HighlightedText::repaint() {
    isStale = true;
    update();
}

void HighlightedText::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.width() != before.width())
        arrange();
}

void HighlightedText::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemDevicePixelRatioHasChanged || change == ItemSceneChange)
        repaint();
    else if (change == ItemVisibleHasChanged)
        update();
    QQuickItem::itemChange(change, data);
}

QImage HighlightedText::picture(qreal scale) const {
    const QSizeF size(width() + 2 * margin, implicitHeight() + 2 * margin);
    QImage image((size * scale).toSize() + QSize(1, 1), QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(scale);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setPen(color);
    const int whole = lines->lineCount() - (cut ? 1 : 0);
    for (int line = 0; line < whole; ++line)
        lines->lineAt(line).draw(&painter, {margin, margin + verticalShift});
    if (cut)
        cut->lineAt(0).draw(&painter, {margin, margin + verticalShift + lines->lineAt(whole).position().y()});
    return image;
}

QSGNode* HighlightedText::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    // Qt also calls this for invisible items.
    if (!isVisible() || (old && !isStale))
        return old;
    if (width() <= 0 || !lines) {
        delete old;
        return nullptr;
    }
    isStale = false;
    const auto image = picture(window()->effectiveDevicePixelRatio());
    return updatePictureNode(old, *this, {{-margin, -margin}, image.deviceIndependentSize()},
                             std::shared_ptr<QSGTexture>(window()->createTextureFromImage(
                                 image, QQuickWindow::TextureHasAlphaChannel)));
}

#include "moc_HighlightedText.cpp"
