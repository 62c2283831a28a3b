#pragma once

#include "WindowFile.h"

#include <QPointer>
#include <QQuickItem>

class QMimeData;
class QPixmap;

/// Drags a file out of its window. It is loaded meanwhile.
class FileDrag : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    /// The picture of the item goes with the pointer.
    Q_INVOKABLE void begin(WindowFile* file, QQuickItem* shown);

    /// A page that has to be dealt with first lies over the item. Its pointer handlers hear of every press
    /// there.
    Q_INVOKABLE static bool isCovered(const QQuickItem* item);

    /// Only the left mouse button presses a button. Once it has a pointer handler, Qt lets it take all of
    /// them.
    Q_INVOKABLE void keepToLeftButton(QQuickItem* item);
    bool eventFilter(QObject* item, QEvent* event) override;

    /// What is being dragged in this program right now; null when it comes from another.
    static WindowFile* current();

Q_SIGNALS:
    /// The file was dropped, or nobody wanted it.
    void ended();
    /// Another program has taken it, but could not wait until it was loaded.
    void missed();

private:
    Task<> prepare(QPointer<WindowFile> file, QPointer<QQuickItem> shown);
    void drag(const QPointer<WindowFile>& file, QQuickItem* shown, const QPixmap& picture);

    TaskScope scope;
};
