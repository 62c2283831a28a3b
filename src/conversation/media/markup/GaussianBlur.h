#pragma once

#include <QImage>

/// Blurs a picture as far as `sigma` pixels. Its edges go on beyond it, so that they don't darken.
QImage blurred(const QImage& picture, double sigma);
