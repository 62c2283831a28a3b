#pragma once

#include <QQuickItem>

/// Tells screen readers what the eye sees by itself.
class ScreenReader : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Somebody hears what the window shows.
    Q_INVOKABLE bool listens() const;
    /// Something is marked now, such as a row, while the keyboard stays with what is around it.
    Q_INVOKABLE void follow(QQuickItem* marked) const;
    /// What they call an item.
    Q_INVOKABLE QString nameOf(QQuickItem* item) const;
    /// The text of the first heading that shows on a page.
    Q_INVOKABLE QString headingOn(QQuickItem* page) const;
};
