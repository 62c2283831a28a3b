#pragma once

#include "ChatMediaItem.h"
#include "Observed.h"
#include "Session.h"

#include <QSet>

/// The groups of photos that the user has expanded. Otherwise, photos that were sent together are shown as a
/// fan. A group is identified by its first photo.
class ExpandedPhotos : public SessionPart {
public:
    using SessionPart::SessionPart;

    bool contains(const ChatMediaItem::ID& photos) const { return groups.value().contains(photos); }
    /// Expands or collapses a group.
    void toggle(const ChatMediaItem::ID& photos) {
        auto changed = groups.value();
        if (!changed.remove(photos))
            changed.insert(photos);
        groups = changed;
    }

private:
    QProperty<QSet<ChatMediaItem::ID>> groups;
};
