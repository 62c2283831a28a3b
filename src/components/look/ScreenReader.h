#pragma once

#include <QQuickItem>

/// Tells screen readers what the eye sees by itself.
class ScreenReader : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Something is marked now, such as a row, while the keyboard stays with what is around it.
    Q_INVOKABLE void follow(QQuickItem* marked) const;
};
