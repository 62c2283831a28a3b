#pragma once

#include "MediaPlayer.h"

#include <QPointer>
#include <QQuickItem>

/// Shows what a player plays, whole and in the middle. With every renderer, the one without a graphics card
/// too.
class VideoPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(MediaPlayer* player READ player WRITE setPlayer NOTIFY playerChanged REQUIRED)

public:
    explicit VideoPicture(QQuickItem* parent = nullptr);

    MediaPlayer* player() const { return m_player; }
    void setPlayer(MediaPlayer* player);

Q_SIGNALS:
    void playerChanged();

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    QPointer<MediaPlayer> m_player;
};
