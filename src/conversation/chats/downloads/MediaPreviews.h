#pragma once

#include "Answer.h"
#include "ChatMediaItem.h"
#include "ChatPart.h"
#include "DownloadKind.h"
#include "PictureThreads.h"
#include "ShapedPictures.h"

class MediaCache;

/// The pictures of a chat's photos and videos. Small ones, at most 720 pixels wide and high, stay in memory:
/// the last few. What can't be shown throws; what was stopped or cleared ends as cancelled.
class MediaPreviews : public ChatPart {
    Q_OBJECT
public:
    explicit MediaPreviews(Conversation& room);

    /// The small picture of a photo, or of how a video begins, when it is in memory; else null.
    QImage held(const ChatMediaItem& item) const;
    /// Its size, once it was seen. Bindings follow it as far as it changes how large the item is shown.
    std::optional<QSizeF> size(const ChatMediaItem& item) const;
    /// The small picture. Of a photo that isn't on this computer only the small one is fetched, where the
    /// service has it.
    Task<QImage> preview(ChatMediaItem item);
    // The same as it is drawn in a message.
    QImage held(const ChatMediaItem& item, const PictureForm& form) const;
    Task<QImage> preview(ChatMediaItem item, PictureForm form);

    /// A file that was sent from here is what its attachment shows, without a request or a wait.
    void keepSent(const MessagePart& part, const QString& file);

    struct Original {
        /// What it has to fit into, in pixels: nothing larger is ever decoded.
        QSize room;
        /// The file may be damaged: it is fetched anew when it can't be read.
        bool again = false;
    };
    /// A photo as it was sent. It isn't kept in memory.
    Task<QImage> original(ChatMediaItem photo, Original options);

    /// Those in memory go. They are read again when they are next wanted.
    void release();

    /// Has the photos beside this one at hand, as far as they are on this computer.
    Task<> prepareNeighbors(int index, std::vector<ChatMediaItem> items);

private:
    /// Made for everybody who waits for it, and only as long as somebody does.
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
    ShapedPictures drawn;
    QHash<QString, QSizeF> sizes;
    /// By media key.
    QHash<QString, QUrl> sent;
    /// Counts the items that turned out to have another shape than their messages told.
    QProperty<int> reshaped;
    std::map<QString, Making> making;
};
