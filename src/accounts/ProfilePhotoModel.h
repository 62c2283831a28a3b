#pragma once

#include "Observed.h"
#include "Session.h"

#include <QImage>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// A new photo for a profile, cut out of a picture by a circle that stands still while the picture moves and
/// grows under it.
class ProfilePhotoModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int diameter MEMBER diameter CONSTANT)
    /// The picture under the circle, a QImage; null while there is none.
    DERIVED(QVariant, picture)
    /// Where the whole picture lies, seen from the circle's corner.
    DERIVED(QRectF, place)
    /// From 1 to 4.
    OBSERVED(double, zoom)
    DERIVED(bool, busy)
    DERIVED(QString, error)

public:
    ProfilePhotoModel();

    /// The part of a picture that the circle touches, in its pixels. `offset` is how far the picture was
    /// moved.
    static QRect crop(const QSize& picture, double zoom, const QPointF& offset);

    using Store = std::function<Task<>(QByteArray photo)>;

    Q_INVOKABLE void choosePhoto();
    Q_INVOKABLE void chooseFile();
    Q_INVOKABLE void cancel();
    /// How far the drag that is under way has moved the picture.
    Q_INVOKABLE void drag(double x, double y);
    Q_INVOKABLE void drop();
    /// Also when its page closes meanwhile.
    void save(Session session, Store store);

Q_SIGNALS:
    void saved();

private:
    static constexpr int diameter = 220;

    void choose(const QString& folder);
    Task<> load(QString folder);
    Task<> send(Session session, Store store);
    /// The offset that shows the same without reaching beyond the picture.
    QPointF within(const QPointF& wanted) const;

    ObservedValue<QImage> image;
    ObservedValue<QPointF> offset;
    ObservedValue<QPointF> dragged;
    double lastZoom = 1;
    QPropertyNotifier zoomChange;
    TaskScope scope;
};
