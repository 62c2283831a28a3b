#pragma once

#include <QVariantList>

struct Outgoing;

/// What a queued send will show, as `MessageContent` takes it.
QVariantList outgoingElements(const Outgoing& send);
