#pragma once

#include "Observed.h"
#include "PictureCache.h"

#include <QQuickItem>

/// A picture from the web, or of a file, that fills the item. Nothing is drawn before it has come, or when it
/// can't be had.
class LoadedPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// Its address in the web. Only secure ones are loaded.
    OBSERVED(QString, source)
    /// The path of a file instead.
    OBSERVED(QString, file)
    OBSERVED(qreal, radius)
    /// A moving picture moves, while it is seen.
    OBSERVED(bool, moves)
    DERIVED(bool, loaded)
    /// It can't be had.
    DERIVED(bool, failed)

public:
    explicit LoadedPicture(QQuickItem* parent = nullptr);
    ~LoadedPicture() override;

protected:
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    void load();
    void show(const QImage& image);
    Task<> fetch(QUrl url, PictureForm form);
    Task<> play(QString path, PictureForm form);
    bool isSeen() const;
    Task<> untilSeen();

    QImage picture;
    std::vector<QPropertyNotifier> changes;
    RunningTask loading;
    TaskScope scope;
};
