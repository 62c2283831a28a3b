#pragma once

#include <QQuickItem>

/// Lets people select text by moving the mouse straight down. Qt Quick Controls 6.4 delay a press in a text
/// field until the mouse has moved 10 px sideways, and ignore it after 0.8 s.
class FieldPress : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Call this when the field emits `pressed`.
    Q_INVOKABLE void deliverImmediately(QQuickItem* field) const;
};
