#pragma once

#include "ChatLink.h"
#include "ChatPart.h"
#include "Clock.h"
#include "ScaledPictureCache.h"
#include "SharedPromise.h"
#include "SongPart.h"

/// Loads and caches previews for the links in a chat. They are deleted with the chat's history, and never
/// written to the disk.
class ChatLinkPreviews : public ChatPart {
    Q_OBJECT
public:
    explicit ChatLinkPreviews(Conversation& conversation);

    /// The cached preview, however old, so that a card can show it immediately when it becomes visible again.
    std::optional<LinkDetails> known(const ChatLink& link) const;
    std::optional<SongPart> knownSong(const ChatLink& link) const;

    // These functions throw if there is nothing to show.
    Task<LinkDetails> details(ChatLink link);
    Task<SongPart> song(ChatLink link);

    /// See `PictureCache::cached` and `cardPicture`.
    QImage cached(const QString& address, const PictureForm& form, Qt::Edges joined) const;
    Task<QImage> image(QString address, PictureForm form, Qt::Edges joined);

private:
    /// The address of a link, and its `trustedOnly`.
    using Key = std::pair<QString, bool>;
    template <class Value>
    struct Kept {
        Clock::time_point since;
        Value value;
    };

    Task<LinkDetails> fetch(Key key);
    void clear();

    std::map<Key, Kept<LinkDetails>> values;
    std::map<QString, Kept<SongPart>> songs;
    std::map<Key, SharedTask<LinkDetails>> pending;
    /// Enough for about two dozen pictures
    ScaledPictureCache artwork{8 << 20};
};
