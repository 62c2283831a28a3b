#pragma once

#include "Observed.h"

#include <QQuickItem>

/// What views need for screen readers in addition to the `Accessible` properties.
class ScreenReader : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// A screen reader is in use. False until the desktop has answered.
    DERIVED(bool, running)

public:
    explicit ScreenReader(QObject* parent = nullptr);

    /// Reports an item as focused, such as a row, while the real focus stays with the list around it.
    Q_INVOKABLE void follow(QQuickItem* marked) const;
    /// Returns the name that screen readers use for an item.
    Q_INVOKABLE QString nameOf(QQuickItem* item) const;
    /// Returns the text of the first visible heading on a page.
    Q_INVOKABLE QString headingOn(QQuickItem* page) const;

private:
    Q_SLOT void askDesktop();
};
