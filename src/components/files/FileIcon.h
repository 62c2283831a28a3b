#pragma once

#include "IconPicture.h"

/// Returns the icon for the type of a file, which its suffix determines.
QString iconForFile(const QString& name);

/// Shows the icon for the type of a file.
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
