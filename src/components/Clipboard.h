#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// The desktop's clipboard, for buttons that copy.
class Clipboard : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE void copy(const QString& text) const;
};
