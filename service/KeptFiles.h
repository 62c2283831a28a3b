#pragma once

#include "Api.h"

namespace service {

/// Stores the file that a request has uploaded.
const Media& keepFile(World& world, const Call& call);
/// Stores a file, and determines the size of pictures and the duration of videos and recordings.
const Media& keepFile(World& world, Media media, const QByteArray& bytes);
/// Stores a file of a chat for a limited time. Large pictures get a thumbnail.
const Media& keepAttachment(World& world, Media media, const QByteArray& bytes);

} // namespace service
