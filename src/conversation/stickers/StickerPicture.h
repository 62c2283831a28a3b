#pragma once

#include "LoadedPicture.h"

/// The picture of one of the user's own stickers. Its address changes after a while, so it isn't stored on
/// the disk.
class StickerPicture : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT

public:
    using LoadedPicture::LoadedPicture;

protected:
    QImage cached(const PictureForm& form) const override;
    Task<QImage> read(PictureForm form) override;
};
