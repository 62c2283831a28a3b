#pragma once

#include <QPixmap>
#include <QRasterWindow>
#include <functional>
#include <optional>

/// Covers a screen with its own screenshot, on which the person drags over an area or clicks a window.
class ScreenRegion final : public QRasterWindow {
public:
    /// Gets the selected part of the screenshot, or null if the person cancels.
    using Choose = std::function<void(const QImage&)>;
    ScreenRegion(QScreen& screen, QPixmap picture, Choose choose);

    /// Returns the instructions for the person.
    static QString hint();

protected:
    void exposeEvent(QExposeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    /// The current selection, in device pixels of the screenshot.
    QRect chosen() const;
    void point(const QMouseEvent& event);
    void finish(const QRect& region);

    QPixmap picture;
    /// The windows on this screen, from front to back.
    QList<QRect> windows;
    Choose choose;
    QPointF pointer;
    std::optional<QPointF> start;
    bool isDrawing = false;
};
