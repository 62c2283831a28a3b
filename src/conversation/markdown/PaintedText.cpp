#include "PaintedText.h"

#include "PictureNode.h"
#include "TextLook.h"

#include <QAbstractTextDocumentLayout>
#include <QAccessible>
#include <QGuiApplication>
#include <QPainter>
#include <QQuickWindow>
#include <QSGTexture>
#include <algorithm>
#include <cmath>

namespace {

/// Some letters reach out of their lines.
constexpr int margin = 3;
/// Graphics cards take pictures of at least this many pixels a side.
constexpr qreal longestSide = 4096;

} // namespace

PaintedText::PaintedText(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    setAcceptedMouseButtons(Qt::LeftButton);
    document.setDocumentMargin(0);
    document.setUndoRedoEnabled(false);
}

void PaintedText::componentComplete() {
    QQuickItem::componentComplete();
    const auto follow = [this](auto& property, void (PaintedText::*action)()) {
        changes.push_back(property.addNotifier([this, action] { (this->*action)(); }));
    };
    follow(text, &PaintedText::write);
    follow(family, &PaintedText::write);
    follow(pixelSize, &PaintedText::write);
    follow(codeFamily, &PaintedText::write);
    follow(linkColor, &PaintedText::write);
    follow(markerColor, &PaintedText::write);
    follow(widest, &PaintedText::fit);
    follow(color, &PaintedText::repaint);
    write();
}

void PaintedText::write() {
    auto font = QGuiApplication::font();
    font.setFamily(family);
    font.setPixelSize(std::max(1, pixelSize.value()));
    font.setLetterSpacing(QFont::AbsoluteSpacing, -0.05);
    document.setDefaultFont(font);
    const TextLook look{font, codeFamily, linkColor, markerColor};
    document.clear();
    QTextCursor cursor(&document);
    cursor.beginEditBlock();
    look.write(cursor, text);
    cursor.endEditBlock();
    lineGap = look.lineGap();
    turned = std::ranges::any_of(text.value().paragraphs, [](const auto& paragraph) {
        return plainText(paragraph.runs).isRightToLeft();
    });
    fit();
}

void PaintedText::fit() {
    document.setTextWidth(widest);
    const qreal width = std::ceil(document.idealWidth());
    // Lines that begin at the right begin where the text ends, not the room for it.
    if (turned)
        document.setTextWidth(width);
    setImplicitSize(width, document.size().height() - TextLook::leading);
    const qreal scale = window() ? window()->effectiveDevicePixelRatio() : 1;
    needsWords = QAccessible::isActive() ||
                 (std::max(implicitHeight(), implicitWidth()) + 2 * margin) * scale > longestSide;
    repaint();
}

void PaintedText::repaint() {
    isStale = true;
    update();
}

void PaintedText::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemDevicePixelRatioHasChanged || change == ItemSceneChange)
        repaint();
    else if (change == ItemVisibleHasChanged)
        update();
    QQuickItem::itemChange(change, data);
}

QImage PaintedText::paint(qreal scale) const {
    QImage image(QSize(int(std::ceil((implicitWidth() + 2 * margin) * scale)),
                       int(std::ceil((implicitHeight() + 2 * margin) * scale))),
                 QImage::Format_ARGB32_Premultiplied);
    image.setDevicePixelRatio(scale);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.translate(margin, margin - lineGap);
    QAbstractTextDocumentLayout::PaintContext context;
    context.palette.setColor(QPalette::Text, color);
    document.documentLayout()->draw(&painter, context);
    return image;
}

QSGNode* PaintedText::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    // Qt asks items that are not seen, too.
    if (!isVisible() || (old && !isStale))
        return old;
    if (implicitWidth() <= 0 || needsWords) {
        delete old;
        return nullptr;
    }
    isStale = false;
    const qreal scale = window()->effectiveDevicePixelRatio();
    const auto image = paint(scale);
    const auto size = image.deviceIndependentSize();
    return updatePictureNode(old, *this, {-margin, -margin, size.width(), size.height()},
                             std::shared_ptr<QSGTexture>(window()->createTextureFromImage(
                                 image, QQuickWindow::TextureHasAlphaChannel)));
}

QString PaintedText::linkAt(const QPointF& place) const {
    return document.documentLayout()->anchorAt(place + QPointF(0, lineGap));
}

void PaintedText::mousePressEvent(QMouseEvent* event) {
    event->setAccepted(!linkAt(event->position()).isEmpty());
}

void PaintedText::mouseReleaseEvent(QMouseEvent* event) {
    if (const auto link = linkAt(event->position()); !link.isEmpty())
        Q_EMIT linkOpened(link);
}

#include "moc_PaintedText.cpp"
