#pragma once

#include "Answer.h"
#include "ChatLink.h"
#include "ChatPart.h"
#include "Clock.h"
#include "ShapedPictures.h"
#include "SongPart.h"

/// What the links of a chat lead to, as far as somebody has seen them. It goes with the chat's history, and
/// nothing of it is written to the disk.
class ChatLinkPreviews : public ChatPart {
    Q_OBJECT
public:
    explicit ChatLinkPreviews(Conversation& room);

    /// What is known already, however old: cards that come into view again show it at once.
    std::optional<LinkDetails> known(const ChatLink& link) const;
    std::optional<SongPart> knownSong(const ChatLink& link) const;

    // These throw when there is nothing to show.
    Task<LinkDetails> details(ChatLink link);
    Task<SongPart> song(ChatLink link);

    /// See `PictureCache::held` and `cardPicture`.
    QImage held(const QString& address, const PictureForm& form, Qt::Edges joined) const;
    Task<QImage> image(QString address, PictureForm form, Qt::Edges joined);

private:
    /// By the link's address, and whether only what the service trusts counts.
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
    /// Some two dozen.
    ShapedPictures artwork{8 << 20};
};
