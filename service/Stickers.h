#pragma once

#include "World.h"

namespace service {

/// Puts the sticker first among those of this account.
void collectSticker(World& world, const QString& account, const QString& sticker);
/// A new one, of a picture with clear edges.
const Sticker& makeSticker(World& world, const QString& account, const QByteArray& png);

} // namespace service
