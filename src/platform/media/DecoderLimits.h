#pragma once

#include "GStreamer.h"

/// Has a pipeline refuse videos with larger pictures than cameras make, which can take gigabytes. What a file
/// says of their size needn't be true, and can change at any moment. Also limits the threads of decoders:
/// each keeps pictures of its own, and two of them are fast enough.
void limitDecoders(const ElementPointer& pipeline);
