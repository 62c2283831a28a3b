#pragma once

#include <QVariantMap>

struct SharedCard;

/// Describe the views of cards with places and with mini apps for `MessageContent`. Empty if the card has no
/// link.
QVariantMap placeElement(const SharedCard& card);
QVariantMap appElement(const SharedCard& card);
