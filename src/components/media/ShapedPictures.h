#pragma once

#include "PictureForm.h"

#include <QCache>

/// Pictures as they were last shown, by name: what comes into view again is there at once. Those that were
/// not shown for the longest time go first.
class ShapedPictures {
public:
    /// How much memory they may take.
    explicit ShapedPictures(qsizetype bytes)
        : pictures(bytes) {}

    /// The picture in this form, else one of the same shape to show until that is ready, else null.
    QImage held(const QString& name, const PictureForm& form) const;
    void keep(const QString& name, const PictureForm& form, const QImage& picture);
    void clear() { pictures.clear(); }

private:
    struct Shaped {
        PictureForm form;
        QImage picture;
    };
    using Sizes = std::vector<Shaped>;

    QCache<QString, Sizes> pictures;
};
