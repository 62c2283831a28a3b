#pragma once

#include "Observed.h"

#include <QQuickItem>

/// If several items of a window react to Escape, selects the one that became available last.
class EscapeTurn : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// An item in the window that reacts to the key.
    OBSERVED(QQuickItem*, place)
    OBSERVED(bool, waits)

public:
    EscapeTurn();
    ~EscapeTurn() override;

    /// To be called when Escape was pressed. Emits `came` for the selected item.
    Q_INVOKABLE void give() const;

Q_SIGNALS:
    void came();

private:
    QPropertyNotifier change;
};
