#pragma once

#include "LoadedPicture.h"
#include "PrivateContactEditor.h"

#include <QVariant>

/// A photo in the private details of a contact. It is loaded when it first becomes visible.
class ContactPhoto : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT
    // Set once.
    OBSERVED(PrivateContactEditor*, editor)
    OBSERVED(QString, photo)
    /// The whole photo as a QImage, for `ShownPicture`.
    DERIVED(QVariant, whole)

public:
    using LoadedPicture::LoadedPicture;

    Q_INVOKABLE void retry() { load(); }

protected:
    bool isSet() const override { return true; }
    QImage cached(const PictureForm&) const override { return {}; }
    Task<QImage> read(PictureForm form) override;
};
