#pragma once

#include "Http.h"
#include "ScaledPictureCache.h"
#include "SharedPromise.h"

/// Loads pictures from the web and from files, and the first picture of videos. Pictures from the web are
/// downloaded only once and kept on the disk, because their addresses never get another picture. Recently
/// shown ones stay in memory.
class PictureCache {
public:
    PictureCache();
    ~PictureCache();

    static PictureCache& shared();

    /// Returns the picture from memory. If it isn't there in this form, returns it in another size to show in
    /// the meantime, or null.
    QImage cached(const QUrl& url, const PictureForm& form) const;
    /// Loads the picture, or throws.
    Task<QImage> load(QUrl url, PictureForm form);
    /// Reads a picture from the disk into memory, so that views can show it immediately.
    Task<std::monostate> recall(QUrl url, PictureForm form);
    /// The path of a picture's file, which exists after the picture has been loaded.
    static QString fileOf(const QUrl& url);

private:
    Task<std::monostate> fetch(QUrl url, QString file);

    HttpSession session;
    ScaledPictureCache pictures;
    std::map<QUrl, SharedTask<std::monostate>> fetches;
};
