#pragma once

#include <QQuickItem>

/// Qt Quick Controls 6.4 hold back a press in a text field until the mouse has moved 10 px sideways, and
/// forget it after 0.8 s: nobody could select lines by moving straight down.
class FieldPress : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// For the field's signal `pressed`.
    Q_INVOKABLE void giveAtOnce(QQuickItem* field) const;
};
