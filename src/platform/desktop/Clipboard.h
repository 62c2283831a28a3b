#pragma once

#include "Task.h"

#include <QImage>
#include <QObject>
#include <QUrl>
#include <QtQml/qqmlregistration.h>

class QMimeData;

/// The desktop's clipboard.
class Clipboard : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE void copy(const QString& text) const;
    /// Copies files in a way that file managers can paste.
    static void copyFiles(const QList<QUrl>& files);
    /// Copies a file. If it is a picture, a PNG is added a moment later, for programs that paste pictures.
    static Task<> copyFile(QString file);
    static QString text();

    /// Changes when something else is copied. Compare it before copying the result of slow work, which must
    /// not replace what the person has copied in the meantime.
    static int revision();

    /// The copied files, without remote ones.
    static QList<QUrl> files();
    /// Whether the clipboard contains a picture, but no text: word processors add a picture to the text they
    /// copy.
    static bool holdsPicture();
    /// Returns null if there is no picture, or if it can't be read.
    static Task<QImage> picture();
};
