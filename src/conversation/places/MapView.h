#pragma once

#include "MapSection.h"
#include "Observed.h"
#include "SharedPromise.h"

#include <QQuickItem>

/// A map that can be moved and zoomed, with one marked place.
class MapView : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, dark)
    /// The marked place.
    OBSERVED(double, latitude)
    OBSERVED(double, longitude)
    /// How many metres are visible around it at first.
    OBSERVED(double, metres)
    /// The radius of the lower corners.
    OBSERVED(double, radius)
    // The position of the marked place in this item, and the size of a metre there.
    DERIVED(QPointF, mark)
    DERIVED(double, scale)
    /// The person has moved the map, so it doesn't follow the marked place any more.
    DERIVED(bool, moved)

public:
    explicit MapView(QQuickItem* parent = nullptr);
    ~MapView() override;

    Q_INVOKABLE void centre();
    Q_INVOKABLE void move(qreal x, qreal y);
    /// Zooms in if `factor` is greater than 1. The point `around` keeps its position.
    Q_INVOKABLE void zoom(qreal factor, const QPointF& around);
    Q_INVOKABLE void zoom(qreal factor) { zoom(factor, {width() / 2, height() / 2}); }

protected:
    void componentComplete() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void updatePolish() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    MapSection section() const;
    void updateTiles();
    Task<> load(QUrl tile);

    MapPlace middle{};
    double shown = 800;
    QImage picture;
    /// The tiles by their addresses. Null while a tile is being loaded, and if that has failed.
    std::map<QUrl, QImage> tiles;
    TaskScope scope;
};
