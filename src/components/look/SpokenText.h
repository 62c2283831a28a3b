#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// Replaces the custom emoji in a text by standard ones, which screen readers can read.
class SpokenText : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE QString of(const QString& shown) const;
};
