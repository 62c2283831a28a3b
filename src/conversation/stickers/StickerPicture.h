#pragma once

#include "LoadedPicture.h"

/// A sticker of the person's own, whole. Its address is another one after a while: nothing of it is kept on
/// the disk.
class StickerPicture : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT

public:
    using LoadedPicture::LoadedPicture;

protected:
    QImage held(const PictureForm& form) const override;
    Task<QImage> read(PictureForm form) override;
};
