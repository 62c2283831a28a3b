#pragma once

#include <QVariantList>

struct SharedCard;

/// Describes the views of a message's cards for `MessageContent`. Also used for copies of messages.
QVariantList cardElements(const std::vector<SharedCard>& cards);
