#pragma once

#include <QVariantList>

struct SharedCard;

/// What shows the cards of a message, or of a copy of one, as `MessageContent` takes it.
QVariantList cardElements(const std::vector<SharedCard>& cards);
