#pragma once

#include "Answer.h"
#include "MapSection.h"
#include "Observed.h"

#include <QQuickItem>

/// A map to look around on, with one place that is marked.
class MapView : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, dark)
    /// The marked place.
    OBSERVED(double, latitude)
    OBSERVED(double, longitude)
    /// How much around it is shown at first.
    OBSERVED(double, metres)
    /// Of its lower corners.
    OBSERVED(double, radius)
    // Where it is on the screen, and how large a metre is there.
    DERIVED(QPointF, mark)
    DERIVED(double, scale)
    /// The person has moved the map: it stays where it is.
    DERIVED(bool, moved)

public:
    explicit MapView(QQuickItem* parent = nullptr);
    ~MapView() override;

    Q_INVOKABLE void centre();
    Q_INVOKABLE void move(qreal x, qreal y);
    /// More than 1 comes closer. The point stays where it is.
    Q_INVOKABLE void zoom(qreal factor, const QPointF& around);
    Q_INVOKABLE void zoom(qreal factor) { zoom(factor, {width() / 2, height() / 2}); }

protected:
    void componentComplete() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void updatePolish() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    MapSection section() const;
    void look();
    Task<> load(QUrl tile);

    MapPlace middle{};
    double shown = 800;
    QImage picture;
    /// By address; null while a tile is on its way, and when it can't be had.
    std::map<QUrl, QImage> tiles;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
