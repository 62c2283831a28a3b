#pragma once

#include <QImage>

/// Applies a Gaussian blur. `sigma` is in pixels. Colours at the edges continue beyond them, so that edges
/// don't darken.
QImage blurred(const QImage& picture, double sigma);
