#include "PaintedText.h"

#include "PictureNode.h"

#include <QAccessible>
#include <QQuickWindow>
#include <QSGTexture>

namespace {

/// All graphics cards support pictures of this width and height, in pixels.
constexpr qreal maxSide = 4096;

} // namespace

PaintedText::PaintedText(QQuickItem* parent)
    : TextView(parent) {
    setFlag(ItemHasContents);
    setAcceptedMouseButtons(Qt::LeftButton);
    setAcceptHoverEvents(true);
}

void PaintedText::write() {
    // Large texts are never laid out as a whole.
    page.write(text.value().isLarge() ? StyledText() : text.value(), textStyle());
    fit();
}

void PaintedText::fit() {
    page.fit(widest);
    setImplicitSize(page.size().width(), page.size().height());
    const qreal scale = window() ? window()->effectiveDevicePixelRatio() : 1;
    needsWords = text.value().isLarge() || QAccessible::isActive() ||
                 (std::max(implicitHeight(), implicitWidth()) + 2 * LaidOutText::margin) * scale > maxSide;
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
    TextView::itemChange(change, data);
}

QSGNode* PaintedText::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    // Qt also calls this for invisible items.
    if (!isVisible() || (old && !isStale))
        return old;
    if (implicitWidth() <= 0 || needsWords) {
        delete old;
        return nullptr;
    }
    isStale = false;
    const auto image = page.paint(window()->effectiveDevicePixelRatio(), {.text = color}, {});
    return updatePictureNode(old, *this,
                             {{-LaidOutText::margin, -LaidOutText::margin}, image.deviceIndependentSize()},
                             std::shared_ptr<QSGTexture>(window()->createTextureFromImage(
                                 image, QQuickWindow::TextureHasAlphaChannel)));
}

void PaintedText::followPointer(QHoverEvent& event) {
    pointed = pointed || event.position() != event.oldPosF();
    event.ignore();
}

void PaintedText::mousePressEvent(QMouseEvent* event) {
    event->setAccepted(!page.linkAt(event->position()).isEmpty());
}

void PaintedText::mouseReleaseEvent(QMouseEvent* event) {
    if (const auto link = page.linkAt(event->position()); !link.isEmpty())
        Q_EMIT linkOpened(link);
}

#include "moc_PaintedText.cpp"
