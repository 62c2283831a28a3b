#pragma once

#include <QQuickItem>

class QQuickTextDocument;

/// With an Arabic or Hebrew keyboard, Qt writes what has no letters from right to left: phone numbers and
/// those of cards would stand there with their groups turned around.
class FieldDirection : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// For a field of one line, at each change of what stands in it.
    Q_INVOKABLE void follow(QQuickItem* field, const QString& written) const;
    /// For one of several lines, once it is complete.
    Q_INVOKABLE void followLines(QQuickTextDocument* field) const;
};
