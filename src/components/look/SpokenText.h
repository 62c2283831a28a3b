#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// What screen readers say in place of a shown text: they know no custom faces.
class SpokenText : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE QString of(const QString& shown) const;
};
