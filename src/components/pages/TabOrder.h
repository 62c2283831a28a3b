#pragma once

#include <QQuickItem>

/// The Tab key leads through things in the order in which they were made.
class TabOrder : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// What was made after its neighbour comes before it. Either may be missing.
    Q_INVOKABLE void put(QQuickItem* item, QQuickItem* before) const {
        if (item && before)
            item->stackBefore(before);
    }
};
