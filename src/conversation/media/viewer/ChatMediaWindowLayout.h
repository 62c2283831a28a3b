#pragma once

#include <QRect>
#include <QSizeF>
#include <optional>

/// How large the media viewer is and where it stands.
namespace ChatMediaWindowLayout {

/// Between the media and the edges of the window: the strip of controls is above it.
constexpr int edge = 5;
constexpr int strip = 36;
constexpr QSize least(300, 140);

/// The window for media of that shape. `room` is what the screen has for windows. A window that is there
/// already keeps its corner.
QRect frame(const QSizeF& media, const QRect& room, std::optional<QPoint> corner = {});

/// What such a window has for its media.
QRectF mediaArea(const QRectF& window);
/// Where the media stands in it, as large as it fits.
QRectF mediaPlace(const QSizeF& media, const QRectF& window);

} // namespace ChatMediaWindowLayout
