#pragma once

#include <QSizeF>
#include <optional>

struct MessagePart;

/// The room that a photo or video has in a chat.
constexpr QSizeF mediaRoom(264, 240);

/// As large as the room allows.
QSizeF fit(const QSizeF& size, const QSizeF& room);

/// How large a photo or video is shown: known before it is loaded, so that nothing moves afterwards.
/// `preview` is the size of the picture itself, once that is known.
QSizeF displaySize(const MessagePart& part, const QSizeF& room = mediaRoom,
                   const std::optional<QSizeF>& preview = {});
