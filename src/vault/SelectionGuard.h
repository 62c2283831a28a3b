#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// While this object exists, selected text can't be pasted with the middle mouse button, and clipboard
/// histories don't store copied text.
class SelectionGuard : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    SelectionGuard();
};
