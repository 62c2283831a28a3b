#pragma once

#include "Observed.h"
#include "PrivateContactEditor.h"

#include <QVariant>

/// One photo of a person's notes about somebody, read when it is first shown.
class ContactPhoto : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(PrivateContactEditor*, editor)
    OBSERVED(QString, photo)
    /// A QImage for a `ShownPicture`: the photo, and the part that its tile shows.
    DERIVED(QVariant, picture)
    DERIVED(QVariant, tile)
    DERIVED(bool, failed)

public:
    /// `size` and `radius` of the tile, in device pixels.
    Q_INVOKABLE void load(int size, int radius);

private:
    Task<> read(int size, int radius);

    TaskScope scope;
};
