#pragma once

#include "Observed.h"

#include <QQuickItem>

/// If several items of a window react to Escape, selects the one that became available last.
class EscapeHandler : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// An item in the window that reacts to the key.
    OBSERVED(QQuickItem*, place)
    OBSERVED(bool, available)

public:
    EscapeHandler();
    ~EscapeHandler() override;

    /// To be called when Escape was pressed. Emits `selected` for the selected item.
    Q_INVOKABLE void select() const;

Q_SIGNALS:
    void selected();
};
