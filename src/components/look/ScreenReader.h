#pragma once

#include <QQuickItem>

/// What views need for screen readers in addition to the `Accessible` properties.
class ScreenReader : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Returns whether a screen reader is in use.
    Q_INVOKABLE bool listens() const;
    /// Reports an item as focused, such as a row, while the real focus stays with the list around it.
    Q_INVOKABLE void follow(QQuickItem* marked) const;
    /// Returns the name that screen readers use for an item.
    Q_INVOKABLE QString nameOf(QQuickItem* item) const;
    /// Returns the text of the first visible heading on a page.
    Q_INVOKABLE QString headingOn(QQuickItem* page) const;
};
