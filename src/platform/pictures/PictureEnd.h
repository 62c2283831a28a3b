#pragma once

#include <QByteArrayView>

/// Whether a picture's file is complete. The missing part of an incomplete one is decoded as grey.
bool hasPictureEnd(QByteArrayView content);
