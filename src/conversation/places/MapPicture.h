#pragma once

#include "LoadedPicture.h"

/// A map of a place, as the upper part of a card.
class MapPicture : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(double, latitude)
    OBSERVED(double, longitude)
    OBSERVED(bool, dark)

public:
    explicit MapPicture(QQuickItem* parent = nullptr);

protected:
    bool isSet() const override { return true; }
    QImage cached(const PictureForm& form) const override;
    Task<QImage> read(PictureForm form) override;

private:
    QString name() const;
};
