#pragma once

#include "Observed.h"
#include "Session.h"

#include <QImage>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// Crops a new profile photo from a picture. The person moves and enlarges the picture under a fixed circle.
class ProfilePhotoModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int diameter MEMBER diameter CONSTANT)
    /// The picture under the circle as a `QImage`, or null.
    DERIVED(QVariant, picture)
    /// The place of the whole picture, relative to the upper left corner of the circle.
    DERIVED(QRectF, place)
    /// The enlargement of the picture, from 1 to 4.
    OBSERVED(double, zoom)
    DERIVED(bool, busy)
    DERIVED(QString, error)

public:
    ProfilePhotoModel();

    /// Returns the square part of a picture that is under the circle, in the picture's pixels. `offset` is
    /// how far the picture was moved on the screen.
    static QRect crop(const QSize& picture, double zoom, const QPointF& offset);

    using Store = std::function<Task<>(QByteArray photo)>;

    Q_INVOKABLE void choosePhoto();
    Q_INVOKABLE void chooseFile();
    Q_INVOKABLE void cancel();
    /// Sets how far the current drag has moved the picture.
    Q_INVOKABLE void drag(double x, double y);
    Q_INVOKABLE void drop();
    /// Saves the photo, even if the page closes in the meantime.
    void save(Session session, Store store);

Q_SIGNALS:
    void saved();

private:
    static constexpr int diameter = 220;

    void choose(const QString& folder);
    Task<> load(QString folder);
    Task<> send(Session session, Store store);
    /// Returns the offset that shows the same part, but doesn't extend beyond the picture.
    QPointF clampedOffset(const QPointF& wanted) const;

    ObservedValue<QImage> image;
    ObservedValue<QPointF> offset;
    ObservedValue<QPointF> dragged;
    double lastZoom = 1;
    TaskScope scope;
};
