#pragma once

#include "PictureForm.h"

#include <QCache>

/// Keeps recently shown pictures in memory, so that they appear immediately the next time. The least recently
/// used ones are deleted first.
class ScaledPictureCache {
public:
    /// The maximum size of all pictures in memory.
    explicit ScaledPictureCache(qsizetype bytes)
        : pictures(bytes) {}

    /// Returns the picture in this form. If there is none, returns it in another size to show in the
    /// meantime, or null.
    QImage cached(const QString& name, const PictureForm& form) const;
    void insert(const QString& name, const PictureForm& form, const QImage& picture);
    void clear() { pictures.clear(); }

private:
    struct Shaped {
        PictureForm form;
        QImage picture;
    };
    using Sizes = std::vector<Shaped>;

    QCache<QString, Sizes> pictures;
};
