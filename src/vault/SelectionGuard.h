#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// While it exists, nothing that is selected in the program can be pasted elsewhere with the middle mouse
/// button, and no history of the clipboard keeps what is copied.
class SelectionGuard : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    SelectionGuard();
};
