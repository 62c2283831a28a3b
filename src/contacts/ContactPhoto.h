#pragma once

#include "LoadedPicture.h"
#include "PrivateContactEditor.h"

#include <QVariant>

/// One photo of a person's notes about somebody, read when it first comes into sight.
class ContactPhoto : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT
    // Set once.
    OBSERVED(PrivateContactEditor*, editor)
    OBSERVED(QString, photo)
    /// All of it, a QImage for a `ShownPicture`.
    DERIVED(QVariant, whole)

public:
    using LoadedPicture::LoadedPicture;

    Q_INVOKABLE void retry() { load(); }

protected:
    bool isSet() const override { return true; }
    QImage held(const PictureForm&) const override { return {}; }
    Task<QImage> read(PictureForm form) override;
};
