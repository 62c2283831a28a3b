#pragma once

#include <QSizeF>
#include <optional>

struct MessagePart;

/// The maximum size of a photo or video in a chat.
constexpr QSizeF maximumMediaSize(264, 240);

/// The largest size with the same aspect ratio that fits.
QSizeF fit(const QSizeF& size, const QSizeF& room);

/// The size at which a photo or video is shown. It is calculated before the picture is loaded, so that
/// nothing moves afterwards. `preview` is the size of the picture itself, once it is known.
QSizeF displaySize(const MessagePart& part, const QSizeF& room = maximumMediaSize,
                   const std::optional<QSizeF>& preview = {});
