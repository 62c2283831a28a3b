#pragma once

#include <QRect>
#include <QSizeF>
#include <optional>

/// The size and position of the media viewer.
namespace ChatMediaWindowLayout {

/// The margins around the media. The strip above it contains the controls.
constexpr int edge = 5;
constexpr int strip = 36;
constexpr QSize minimum(300, 140);

/// Returns the window's geometry for media with these proportions. `room` is the available area of the
/// screen. A window that is already open keeps its corner.
QRect frame(const QSizeF& media, const QRect& room, std::optional<QPoint> corner = {});

/// The area for the media in such a window.
QRectF mediaArea(const QRectF& window);
/// The position of the media in this area, as large as possible.
QRectF mediaPlace(const QSizeF& media, const QRectF& window);

} // namespace ChatMediaWindowLayout
