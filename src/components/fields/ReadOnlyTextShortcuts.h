#pragma once

#include "Observed.h"

#include <QQuickItem>

/// Makes the program's shortcuts work while a read-only text has the focus. Qt's text view would block them.
class ReadOnlyTextShortcuts : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(QQuickItem*, text)

public:
    ReadOnlyTextShortcuts();

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
};
