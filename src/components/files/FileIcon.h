#pragma once

#include "IconPicture.h"

/// The icon for a kind of file, told by the ending of its name.
QString iconForFile(const QString& name);

/// Draws it.
class FileIcon : public IconPicture {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString fileName MEMBER fileName WRITE setFileName NOTIFY fileNameChanged)

public:
    explicit FileIcon(QQuickItem* parent = nullptr);
    void setFileName(const QString& changed);

Q_SIGNALS:
    void fileNameChanged();

private:
    QString fileName;
};
