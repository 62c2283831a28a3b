#pragma once

#include "ChatLink.h"
#include "SongPart.h"

#include <QVariantMap>

/// The details of a link that have been loaded so far.
struct KnownLink {
    std::optional<LinkDetails> details;
    std::optional<SongPart> song;
    bool operator==(const KnownLink&) const = default;
};

/// Describes the view of a link for `MessageContent`. The view loads the details on its own.
QVariantMap linkElement(const ChatLink& link);
/// Describes the card of a link for `MessageContent`. It has the texts that the sender saw, but only a
/// picture that the service has found, because the sender could name any address.
QVariantMap linkCard(const ChatLink& link, const KnownLink& known);
/// Like `linkCard`, but for a `LinkTile`, which needs less space.
QVariantMap linkTile(const ChatLink& link, const KnownLink& known);
