#pragma once

#include "Observed.h"
#include "VideoSource.h"

#include <QPointer>
#include <QQuickItem>

/// Shows what moves, whole and in the middle. With every renderer, the one without a graphics card too.
class VideoPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(VideoSource* source READ source WRITE setSource NOTIFY sourceChanged REQUIRED)
    /// Leaves no border: what doesn't fit is cut off.
    OBSERVED(bool, fills)

public:
    explicit VideoPicture(QQuickItem* parent = nullptr);

    VideoSource* source() const { return m_source; }
    void setSource(VideoSource* source);

Q_SIGNALS:
    void sourceChanged();

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    QPointer<VideoSource> m_source;
    QPropertyNotifier change;
};
