#pragma once

#include <QByteArrayView>

/// Whether the file of a picture has its end. One that was cut off is read, but the rest of it is grey.
bool hasPictureEnd(QByteArrayView content);
