#pragma once

#include "Answer.h"
#include "Http.h"
#include "ShapedPictures.h"

/// Pictures from the web and of files, ready to be shown; a video's file stands for its first picture. An
/// address in the web stands for the same picture for ever: it is fetched once and kept on the disk. What was
/// shown lately stays in memory.
class PictureCache {
public:
    PictureCache();
    ~PictureCache();

    /// That of this program.
    static PictureCache& shared();

    /// What is in memory: the picture in this form, else one of the same shape to show until that is ready,
    /// else null.
    QImage held(const QUrl& url, const PictureForm& form) const;
    /// Throws when there is no such picture.
    Task<QImage> load(QUrl url, PictureForm form);
    /// Brings what is on the disk into memory, where views find it at once.
    Task<std::monostate> recall(QUrl url, PictureForm form);
    /// Where the picture lies on the disk, once it has been loaded.
    static QString fileOf(const QUrl& url);

private:
    Task<std::monostate> fetch(QUrl url, QString file);

    HttpSession session;
    ShapedPictures pictures;
    std::map<QUrl, SharedTask<std::monostate>> fetches;
};
