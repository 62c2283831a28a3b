#pragma once

#include "Observed.h"

#include <QQuickItem>

/// Takes files that are dropped on it.
class FileDropArea : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// What files dragged within the program are dropped on, for them to judge; without it none is taken.
    OBSERVED(QObject*, place)
    /// Something is over it that it would take.
    DERIVED(bool, targeted)

public:
    FileDropArea();

Q_SIGNALS:
    /// Files of other programs; addresses of the web are none.
    void dropped(const QList<QUrl>& files);

protected:
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dragLeaveEvent(QDragLeaveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    bool answer(QDropEvent& event);
};
