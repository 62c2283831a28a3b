#pragma once

#include "GStreamer.h"

/// Makes a pipeline refuse videos whose pictures are larger than those of cameras, because they can take
/// gigabytes. The size is checked while decoding, because the file may claim another one, and change it at
/// any time. Also refuses compressed tracks, and limits the number of threads: each has its own pictures, and
/// two are fast enough.
void limitDecoders(const ElementPointer& pipeline);
