#pragma once

#include <QByteArray>

/// Of the formats that a camera offers, the one for a call: its size is closest to 1280 by 720, then it has
/// the most pictures a second, up to 30. Both in the language of gst-launch; empty when none will do.
QByteArray formatForCall(const QByteArray& offered);
