#pragma once

#include "Observed.h"

#include <QQuickItem>

/// Several things in a window may wait for Escape. One press ends one of them: what has begun last.
class EscapeTurn : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Stands in the window.
    OBSERVED(QQuickItem*, place)
    OBSERVED(bool, waits)

public:
    EscapeTurn();
    ~EscapeTurn() override;

    /// The key was pressed, and is for one of those that wait.
    Q_INVOKABLE void give() const;

Q_SIGNALS:
    void came();

private:
    QPropertyNotifier change;
};
