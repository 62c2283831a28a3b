#pragma once

#include <QVariantList>

struct Outgoing;

/// What a queued send will show, as `MessageContent` takes it. The picture of its sticker may be known by an
/// address.
QVariantList outgoingElements(const Outgoing& send, const QString& sticker);
