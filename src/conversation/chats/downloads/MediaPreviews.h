#pragma once

#include "ChatMediaItem.h"
#include "ChatPart.h"
#include "DownloadKind.h"
#include "PictureThreads.h"
#include "ScaledPictureCache.h"
#include "SharedPromise.h"

class MediaCache;

/// The pictures of a chat's photos and videos. The last few previews, of at most 720 × 720 pixels, stay in
/// memory. Throws if a picture can't be shown, and `Interrupted` if its download was stopped.
class MediaPreviews : public ChatPart {
    Q_OBJECT
public:
    explicit MediaPreviews(Conversation& conversation);

    /// The preview of a photo or of a video's first frame if it is in memory, otherwise null.
    QImage cached(const ChatMediaItem& item) const;
    /// The real size of the picture, once it has been loaded. Bindings are updated if that changes how large
    /// the item is shown.
    std::optional<QSizeF> size(const ChatMediaItem& item) const;
    /// Loads the preview. If a photo hasn't been downloaded yet, this only downloads its thumbnail, if the
    /// service has one.
    Task<QImage> preview(ChatMediaItem item);
    // These use the preview as it is shown in a message: scaled and clipped.
    QImage cached(const ChatMediaItem& item, const PictureForm& form) const;
    Task<QImage> preview(ChatMediaItem item, PictureForm form);

    /// Uses a file that was sent from this computer for its attachment, so that it needn't be downloaded.
    void keepSent(const MessagePart& part, const QString& file);

    struct Original {
        /// The maximum size in pixels; larger photos are scaled down while decoding.
        QSize room;
        /// Downloads the file again if it is damaged.
        bool downloadAgain = false;
    };
    /// Loads a photo in full quality. It isn't kept in memory.
    Task<QImage> original(ChatMediaItem photo, Original options);

    /// Removes all pictures from memory. They are loaded again when needed.
    void release();

    /// Loads the previews of the photos before and after this one, if they are on this computer.
    Task<> prepareNeighbors(int index, std::vector<ChatMediaItem> items);

private:
    /// A picture that is being loaded for one or more tasks. It is cancelled when none of them waits any
    /// more.
    struct Making {
        DownloadKind kind;
        std::weak_ptr<const SharedTask<QImage>> picture;
    };

    Task<QImage> share(ChatMediaItem item, Task<QImage> making);
    static Task<QImage> read(ChatMediaItem item, QString file, QSize room);
    Task<QImage> readPhoto(ChatMediaItem item);
    Task<QImage> readPoster(ChatMediaItem item);
    Task<QImage> firstPicture(ChatMediaItem item);
    void stop(DownloadKind kind);
    void setSize(const ChatMediaItem& item, const QSizeF& size);

    MediaCache& media;
    QCache<QString, CachedPicture> pictures;
    ScaledPictureCache drawn;
    QHash<QString, QSizeF> sizes;
    /// Files that were sent from this computer, by media key.
    QHash<QString, QUrl> sent;
    /// Incremented when a picture turns out to have another shape than its message says.
    QProperty<int> reshaped;
    std::map<QString, Making> making;
};
