#pragma once

#include <QVariantList>

struct Outgoing;

/// Describes the content of a queued message for `MessageContent`. `sticker` is the address of its sticker's
/// picture, if it is known.
QVariantList outgoingElements(const Outgoing& send, const QString& sticker);
