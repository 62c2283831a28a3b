#pragma once

#include "PictureForm.h"

#include <Qt>

/// A picture for its place in a card: round where the card is, and square at the edge behind which the card
/// goes on. Without such an edge it fills the card.
QImage cardPicture(const QImage& picture, const PictureForm& form, Qt::Edges joined);
