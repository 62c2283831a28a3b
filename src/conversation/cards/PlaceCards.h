#pragma once

#include <QVariantMap>

struct SharedCard;

/// The view of a card with places or a mini app, as `MessageContent` takes it. Empty when the card leads
/// nowhere.
QVariantMap placeElement(const SharedCard& card);
QVariantMap appElement(const SharedCard& card);
