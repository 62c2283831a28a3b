#pragma once

#include "Observed.h"

#include <QQuickItem>

/// Leaves the program its shortcuts while the keyboard is in a text that can only be read: Qt's view of it
/// keeps them all for itself.
class ReadingKeys : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(QQuickItem*, text)

public:
    ReadingKeys();

private:
    bool eventFilter(QObject* watched, QEvent* event) override;

    QPropertyNotifier change;
};
