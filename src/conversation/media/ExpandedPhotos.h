#pragma once

#include "ChatMediaItem.h"
#include "Observed.h"
#include "Session.h"

#include <QSet>

/// Photos that were sent together lie in a fan; these ones the user has unfolded. Each group goes by its
/// first photo.
class ExpandedPhotos : public SessionPart {
public:
    using SessionPart::SessionPart;

    bool contains(const ChatMediaItem::ID& photos) const { return groups.value().contains(photos); }
    /// Unfolds a group, or folds it.
    void toggle(const ChatMediaItem::ID& photos) {
        auto changed = groups.value();
        if (!changed.remove(photos))
            changed.insert(photos);
        groups = changed;
    }

private:
    QProperty<QSet<ChatMediaItem::ID>> groups;
};
