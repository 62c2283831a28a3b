#pragma once

#include <QQuickItem>

class QQuickTextDocument;

/// Writes numbers in text fields from left to right. With an Arabic or Hebrew keyboard layout, Qt writes all
/// texts without letters from right to left, which reverses the groups of phone and card numbers.
class FieldDirection : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// For a field of one line. Call this whenever its text has changed.
    Q_INVOKABLE void follow(QQuickItem* field, const QString& written) const;
    /// For a field of several lines. Call this once, when the field is complete.
    Q_INVOKABLE void followLines(QQuickTextDocument* field) const;
};
