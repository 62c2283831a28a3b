#pragma once

#include "WindowFile.h"

#include <QPointer>
#include <QQuickItem>

class QMimeData;
class QPixmap;

/// Drags a file out of its window, and loads it in the meantime.
class FileDrag : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    /// Starts a drag with a picture of the item under the mouse.
    Q_INVOKABLE void begin(WindowFile* file, QQuickItem* shown);

    /// Returns whether a modal page covers the item. Its pointer handlers get the presses on that page, too.
    Q_INVOKABLE static bool isCovered(const QQuickItem* item);

    /// Ignores all mouse buttons except the left one. Otherwise, Qt lets each of them press a button that has
    /// a pointer handler.
    Q_INVOKABLE void keepToLeftButton(QQuickItem* item);
    bool eventFilter(QObject* item, QEvent* event) override;

    /// The file that is being dragged from this program, or null.
    static WindowFile* current();

Q_SIGNALS:
    /// Emitted when the drag has ended, whether or not the file was dropped.
    void ended();
    /// Emitted when the file was dropped on another program, but wasn't loaded in time.
    void missed();

private:
    Task<> prepare(QPointer<WindowFile> file, QPointer<QQuickItem> shown);
    void drag(const QPointer<WindowFile>& file, QQuickItem* shown, const QPixmap& picture);

    TaskScope scope;
};
