#pragma once

#include "Task.h"

#include <QImage>
#include <QPointer>
#include <QQuickWindow>
#include <QRectF>

/// Animates a photo from its place in a chat to the viewer, and back. This needs a desktop on which programs
/// can place their windows and make them transparent. Otherwise, the viewer opens and closes without it.
class PhotoZoom {
public:
    ~PhotoZoom() { cancel(); }

    /// The viewer becomes visible when the photo has arrived.
    void open(QQuickWindow& viewer, const QQuickItem& chat, const QImage& photo, const QRectF& from,
              const QRectF& to);

    struct Start {
        QRectF photo;
        /// The visible part of the photo.
        QRectF visible;
    };
    /// Closes the viewer. The photo moves to the position that `to` returns after the chat has scrolled, or
    /// disappears if there is none.
    void close(QQuickWindow& viewer, const QQuickItem& chat, const QImage& photo, const Start& from,
               std::function<std::optional<QRectF>()> to);

    bool isOpening() const { return !opening.isNull(); }
    /// Ends the animation immediately.
    void cancel();

private:
    bool prepare(const QQuickItem& chat, const QImage& photo, const Start& from, const QRectF& area);
    Task<> flyIn(QRectF to);
    Task<> flyBack(QPointer<QQuickWindow> viewer, std::function<std::optional<QRectF>()> to);
    Task<> appear();
    Task<> fly(QRectF to);

    QPointer<QQuickWindow> opening;
    QPointer<QQuickWindow> overlay;
    TaskScope scope;
};
