#pragma once

#include <QByteArray>

/// Returns the best format for a call: its size is closest to 1280x720, and of these it has the highest frame
/// rate up to 30. `offered` are the camera's formats. Both are in the syntax of gst-launch. Returns an empty
/// text if no format is suitable.
QByteArray formatForCall(const QByteArray& offered);
