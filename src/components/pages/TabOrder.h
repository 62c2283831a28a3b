#pragma once

#include <QQuickItem>

/// Changes the tab order, which is otherwise the order in which the items were created.
class TabOrder : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Places an item before another one. Does nothing if either is null.
    Q_INVOKABLE void put(QQuickItem* item, QQuickItem* before) const {
        if (item && before)
            item->stackBefore(before);
    }
};
