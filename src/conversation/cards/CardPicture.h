#pragma once

#include "PictureForm.h"

#include <Qt>

/// Crops a picture for a card, and rounds its corners like those of the card, except at the `joined` edge,
/// where the card continues.
QImage cardPicture(const QImage& picture, const PictureForm& form, Qt::Edges joined);
