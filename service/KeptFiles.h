#pragma once

#include "Api.h"

namespace service {

/// Keeps the file that somebody has uploaded.
const Media& keepFile(World& world, const Call& call);
/// Pictures get their size in pixels, films and recordings their length.
const Media& keepFile(World& world, Media media, const QByteArray& bytes);
/// A file of a chat: with a thumbnail when it is a large picture, and not for ever.
const Media& keepAttachment(World& world, Media media, const QByteArray& bytes);

} // namespace service
