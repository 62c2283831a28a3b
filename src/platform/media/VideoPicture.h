#pragma once

#include "Observed.h"
#include "VideoSource.h"

#include <QPointer>
#include <QQuickItem>

/// Shows the pictures of a `VideoSource`, completely and in the centre. Works with every renderer, also
/// without a graphics card.
class VideoPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(VideoSource* source READ source WRITE setSource NOTIFY sourceChanged REQUIRED)
    /// Whether the picture fills the item, and is cropped if necessary.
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
};
