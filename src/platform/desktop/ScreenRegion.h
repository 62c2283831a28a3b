#pragma once

#include <QPixmap>
#include <QRasterWindow>
#include <functional>
#include <optional>

/// Covers one screen with a picture of itself, on which the person draws a rectangle or clicks a window.
class ScreenRegion final : public QRasterWindow {
public:
    /// Null when the person cancelled.
    using Choose = std::function<void(const QImage&)>;
    ScreenRegion(QScreen& screen, QPixmap picture, Choose choose);

protected:
    void exposeEvent(QExposeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    /// What would be taken now, in device pixels of the picture.
    QRect chosen() const;
    void point(const QMouseEvent& event);
    void finish(const QRect& region);

    QPixmap picture;
    /// Those on this screen, the one in front first.
    QList<QRect> windows;
    Choose choose;
    QPointF pointer;
    std::optional<QPointF> start;
    bool isDrawing = false;
};
