#pragma once

#include <QByteArrayView>

/// Whether a picture's file has an end marker. Some complete pictures have none.
bool hasPictureEnd(QByteArrayView content);
