#pragma once

#include "Task.h"

#include <QImage>
#include <QPointer>
#include <QQuickWindow>
#include <QRectF>

/// Lets a photo fly from its place in a chat into the viewer, and back. Only where the desktop lets a program
/// place its windows and see through them: else the viewer simply opens and closes.
class PhotoZoom {
public:
    ~PhotoZoom() { cancel(); }

    /// The viewer appears where the photo lands.
    void open(QQuickWindow& viewer, const QQuickItem& chat, const QImage& photo, const QRectF& from,
              const QRectF& to);

    struct Start {
        QRectF photo;
        /// The part of it that is seen.
        QRectF visible;
    };
    /// Closes the viewer. The photo flies to where it is once the chat has come to rest; it vanishes when
    /// that is nowhere.
    void close(QQuickWindow& viewer, const QQuickItem& chat, const QImage& photo, const Start& from,
               std::function<std::optional<QRectF>()> to);

    bool isOpening() const { return !opening.isNull(); }
    /// Ends it at once.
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
