#pragma once

#include "ChatLink.h"
#include "SongPart.h"

#include <QVariantMap>

/// What the service knows of a link, as far as it has come.
struct KnownLink {
    std::optional<LinkDetails> details;
    std::optional<SongPart> song;
    bool operator==(const KnownLink&) const = default;
};

/// Shows the link, as `MessageContent` takes it, and finds out more about it.
QVariantMap linkElement(const ChatLink& link);
/// Its card, as `MessageContent` takes it. What the sender saw counts for its words; its picture is
/// only fetched from where the service has found it.
QVariantMap linkCard(const ChatLink& link, const KnownLink& known);
/// For a `LinkTile`, where there is little room.
QVariantMap linkTile(const ChatLink& link, const KnownLink& known);
