#pragma once

#include "Observed.h"

#include <QQuickItem>

/// An area that accepts dropped files.
class FileDropArea : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// The object that files from this program are dropped on, such as a chat. Each `WindowFile` decides
    /// whether it can be dropped there. If null, no files from this program are accepted.
    OBSERVED(QObject*, place)
    /// The mouse is dragging something over the area that it would accept.
    DERIVED(bool, targeted)

public:
    FileDropArea();

Q_SIGNALS:
    /// Emitted for files from other programs, but not for web addresses.
    void dropped(const QList<QUrl>& files);

protected:
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dragLeaveEvent(QDragLeaveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    bool answer(QDropEvent& event);
};
