#pragma once

#include "World.h"

namespace service {

/// Adds a sticker to the account's collection, or moves it to the front.
void collectSticker(World& world, const QString& account, const QString& sticker);
/// Creates a sticker from a PNG picture, and adds it to the account's collection.
const Sticker& makeSticker(World& world, const QString& account, const QByteArray& png);

} // namespace service
