#pragma once

#include <QByteArrayView>

/// Returns whether this part of a Matroska file contains a list of tracks, and one of them is compressed by
/// an algorithm that could turn it into a thousand times its size. Also returns true for more lists than any
/// real file has.
bool hasCompressedTracks(QByteArrayView data);
