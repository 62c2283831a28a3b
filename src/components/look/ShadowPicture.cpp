#include "ShadowPicture.h"

#include "SharedTexture.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>
#include <array>
#include <cmath>
#include <numeric>
#include <optional>
#include <vector>

namespace {

/// A texture in nine parts. Qt's own node for this can't share a texture, and misplaces the corners in
/// software rendering.
struct ShadowNode : QSGNode {
    std::shared_ptr<QSGTexture> texture;
    std::array<QSGImageNode*, 9> parts{};

    void place(const QRectF& bounds, qreal scale) {
        const QSize size = texture->textureSize();
        // The corners keep their size, while the one or two pixels between them are stretched.
        const int side = (size.width() - 1) / 2;
        const int end = (size.height() - 1) / 2;
        const std::array<int, 4> sourceX{0, side, size.width() - side, size.width()};
        const std::array<int, 4> sourceY{0, end, size.height() - end, size.height()};
        const std::array<qreal, 4> x{bounds.left(), bounds.left() + side / scale,
                                     bounds.right() - side / scale, bounds.right()};
        const std::array<qreal, 4> y{bounds.top(), bounds.top() + end / scale, bounds.bottom() - end / scale,
                                     bounds.bottom()};
        for (int i = 0; i < 9; ++i) {
            const int column = i % 3, row = i / 3;
            parts[i]->setTexture(texture.get());
            parts[i]->setSourceRect(QRectF(QPointF(sourceX[column], sourceY[row]),
                                           QPointF(sourceX[column + 1], sourceY[row + 1])));
            parts[i]->setRect(QRectF(QPointF(x[column], y[row]), QPointF(x[column + 1], y[row + 1])));
        }
    }
};

/// Blurs the rows, and returns the result with rows and columns exchanged, so that a second call completes
/// the blur. Three box blurs are close to a Gaussian blur, and take the same time for any width.
std::vector<float> blurRows(std::vector<float> source, int width, int height, qreal deviation) {
    const int reach = std::max(1, int(std::lround((std::sqrt(4 * deviation * deviation + 1) - 1) / 2)));
    std::vector<float> line(width);
    for (int y = 0; y < height; ++y) {
        float* const row = source.data() + size_t(y) * width;
        for (int pass = 0; pass < 3; ++pass) {
            float sum = std::accumulate(row, row + std::min(reach, width), 0.0F);
            for (int x = 0; x < width; ++x) {
                sum += x + reach < width ? row[x + reach] : 0;
                sum -= x - reach > 0 ? row[x - reach - 1] : 0;
                line[x] = sum / float(2 * reach + 1);
            }
            std::copy(line.begin(), line.end(), row);
        }
    }
    std::vector<float> turned(source.size());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            turned[size_t(x) * height + y] = source[size_t(y) * width + x];
    return turned;
}

/// All sizes are in device pixels. If there is a `hole`, the shape itself is left out, moved up from the
/// shadow by that distance.
QImage drawShadow(QSize shape, int margin, qreal radius, qreal blur, const QColor& color,
                  std::optional<int> hole) {
    const QSize size = shape + QSize(2 * margin, 2 * margin);
    QImage mask(size, QImage::Format_Alpha8);
    mask.fill(0);
    {
        QPainter painter(&mask);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(Qt::black);
        painter.drawRoundedRect(QRectF(QPointF(margin, margin), QSizeF(shape)), radius, radius);
    }
    std::vector<float> cover;
    cover.reserve(size_t(size.width()) * size.height());
    for (int y = 0; y < size.height(); ++y)
        for (int x = 0; x < size.width(); ++x)
            cover.push_back(float(mask.constScanLine(y)[x]) / 255);

    cover = blurRows(std::move(cover), size.width(), size.height(), blur / 2);
    cover = blurRows(std::move(cover), size.height(), size.width(), blur / 2);

    const auto open = [&](int x, int y) {
        const int line = hole ? y + *hole : size.height();
        return line < size.height() ? 1 - float(mask.constScanLine(line)[x]) / 255 : 1;
    };
    QImage picture(size, QImage::Format_ARGB32_Premultiplied);
    auto strength = cover.cbegin();
    for (int y = 0; y < size.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < size.width(); ++x)
            line[x] = qPremultiply(qRgba(color.red(), color.green(), color.blue(),
                                         qRound(*strength++ * open(x, y) * float(color.alpha()))));
    }
    return picture;
}

/// Returns how far a shadow extends beyond its shape.
int reachOf(qreal blur) {
    return int(std::ceil(blur * 1.5));
}

/// Returns the longest side that has to be drawn. In longer ones, the middle is stretched.
int longestSide(qreal radius, int margin) {
    return 2 * (int(std::ceil(radius)) + margin) + 2;
}

} // namespace

ShadowPicture::ShadowPicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
}

ShadowPicture::Frame ShadowPicture::frame(qreal scale) const {
    const int margin = reachOf(m_blur * scale);
    const int side = longestSide(m_radius * scale, margin);
    const int down = qRound(m_down * scale);
    return {.image = drawShadow({side, side}, margin, m_radius * scale, m_blur * scale, m_color,
                                m_hollow ? std::optional(down) : std::nullopt),
            .corner = margin + side / 2 - 1,
            .around = {margin, margin - down, margin, margin + down}};
}

void ShadowPicture::setColor(const QColor& color) {
    m_color = color;
    redraw();
}

void ShadowPicture::setRadius(qreal radius) {
    m_radius = radius;
    redraw();
}

void ShadowPicture::setBlur(qreal blur) {
    m_blur = blur;
    redraw();
}

void ShadowPicture::setDown(qreal down) {
    m_down = down;
    redraw();
}

void ShadowPicture::redraw() {
    update();
    Q_EMIT changed();
}

void ShadowPicture::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemDevicePixelRatioHasChanged)
        redraw();
    QQuickItem::itemChange(change, data);
}

QSGNode* ShadowPicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* node = static_cast<ShadowNode*>(old);
    if (width() <= 0 || height() <= 0 || m_blur <= 0) {
        delete node;
        return nullptr;
    }
    if (!node) {
        node = new ShadowNode;
        for (QSGImageNode*& part : node->parts) {
            part = window()->createImageNode();
            node->appendChildNode(part);
        }
    }

    const qreal scale = window()->effectiveDevicePixelRatio();
    const qreal radius = std::min({m_radius, width() / 2, height() / 2}) * scale;
    const qreal blur = m_blur * scale;
    const int margin = reachOf(blur);
    // Shorter sides are drawn in their real length.
    const int longest = longestSide(radius, margin);
    const QSize shape(std::min(qRound(width() * scale), longest),
                      std::min(qRound(height() * scale), longest));
    const QString key = QStringLiteral("shadow %1 %2 %3 %4 %5 %6")
                            .arg(shape.width())
                            .arg(shape.height())
                            .arg(radius)
                            .arg(blur)
                            .arg(m_color.rgba(), 0, 16)
                            .arg(m_hollow ? m_down : -1);
    auto texture = sharedTexture(window(), key, [&] {
        return drawShadow(shape, margin, radius, blur, m_color,
                          m_hollow ? std::optional(qRound(m_down * scale)) : std::nullopt);
    });

    const qreal outside = margin / scale;
    std::swap(node->texture, texture); // keeps the old texture until the parts use the new one
    node->place(boundingRect().adjusted(-outside, -outside, outside, outside).translated(0, m_down), scale);
    return node;
}

#include "moc_ShadowPicture.cpp"
