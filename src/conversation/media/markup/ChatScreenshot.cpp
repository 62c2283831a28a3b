#include "ChatScreenshot.h"

#include "GaussianBlur.h"
#include "NetworkError.h"
#include "PictureThreads.h"

#include <QPainter>
#include <QTextLayout>
#include <cmath>

namespace {

constexpr int maxPreviewSide = 1440;

[[noreturn]] void fail() {
    throw NetworkError(NetworkError::Kind::invalidResponse);
}

QImage cut(const QImage& picture, const ScreenshotMark& mark) {
    const auto place = mark.rect(picture.size());
    auto part = picture.copy(place);
    if (place.isEmpty() || part.isNull())
        fail();
    return part;
}

void drawLines(QImage& picture, const ScreenshotMark& mark) {
    const QSizeF size = picture.size();
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.strokePath(mark.path(size), QPen(ScreenshotMark::color(), ScreenshotMark::width(size),
                                             Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}

/// `scale` is that of the picture, so that a preview looks as blurred as the final picture.
void blur(QImage& picture, const ScreenshotMark& mark, double scale) {
    const auto place = mark.rect(picture.size());
    if (place.isEmpty())
        return;
    const auto longer = std::max(place.width(), place.height()) / scale;
    const auto hidden = blurred(picture.copy(place), std::clamp(0.12 * longer, 16.0, 120.0) * scale);
    if (hidden.isNull())
        fail();
    QPainter painter(&picture);
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.drawImage(place, hidden);
}

/// The first point is the upper left corner of the text, which stays inside the picture.
void write(QImage& picture, const ScreenshotMark& mark) {
    if (mark.points.empty() || mark.text.isEmpty())
        return;
    // Lay out the text at a fixed size and scale it, so that letters have the same proportions in every
    // picture.
    constexpr int laidOut = 100;
    QFont font(QStringLiteral("Inter"));
    font.setPixelSize(laidOut);
    font.setBold(true);
    font.setHintingPreference(QFont::PreferNoHinting);
    QTextLayout layout(mark.text, font);
    QTextOption option(Qt::AlignLeft | Qt::AlignAbsolute);
    option.setWrapMode(QTextOption::NoWrap);
    layout.setTextOption(option);
    layout.beginLayout();
    auto line = layout.createLine();
    line.setLineWidth(1e6);
    layout.endLayout();

    const QSizeF size = picture.size();
    const auto scale = std::min(0.075 * std::min(size.width(), size.height()) / laidOut,
                                size.width() / std::max(line.naturalTextWidth(), 1.0));
    const auto written = QSizeF(line.naturalTextWidth(), line.ascent() + line.descent()) * scale;
    const auto& corner = mark.points.front();
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(ScreenshotMark::color());
    painter.translate(
        std::clamp(corner.x() * size.width(), 0.0, std::max(0.0, size.width() - written.width())),
        std::min(corner.y() * size.height(), size.height() - written.height()));
    painter.scale(scale, scale);
    layout.draw(&painter, QPointF(-line.x(), 0));
}

} // namespace

QImage ChatScreenshot::render(const std::vector<ScreenshotMark>& marks, const std::stop_token& stop) const {
    if (marks.empty())
        return image;
    auto marked = image.convertToFormat(image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied
                                                                : QImage::Format_RGB32);
    if (marked.isNull())
        fail();
    for (const auto& mark : marks) {
        if (stop.stop_requested())
            throw Interrupted();
        using Tool = ScreenshotMark::Tool;
        if (mark.tool == Tool::crop)
            marked = cut(marked, mark);
        else if (mark.tool == Tool::blur)
            blur(marked, mark, scale);
        else if (mark.tool == Tool::text)
            write(marked, mark);
        else
            drawLines(marked, mark);
    }
    return marked;
}

Task<QImage> applying(std::vector<ScreenshotMark> marks, ChatScreenshot picture) {
    // Stops rendering when this task is cancelled.
    const struct Stop : std::stop_source {
        ~Stop() { request_stop(); }
    } stop;
    const auto work = [picture = std::move(picture), marks = std::move(marks), token = stop.get_token()] {
        return picture.render(marks, token);
    };
    co_return co_await onPictureThread(work);
}

ChatScreenshot ChatScreenshot::preview() const {
    const auto smaller = double(maxPreviewSide) / std::max({image.width(), image.height(), 1});
    if (smaller >= 1)
        return *this;
    const QSize size(std::max(1, int(std::lround(smaller * image.width()))),
                     std::max(1, int(std::lround(smaller * image.height()))));
    return {.image = image.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation),
            .scale = scale * smaller};
}
