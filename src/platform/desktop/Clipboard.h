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
    /// As file managers do, which can then paste them.
    static void copyFiles(const QList<QUrl>& files);
    /// The same for one. A moment later, programs that take pictures find what it shows, if it is one.
    static Task<> copyFile(QString file);
    static QString text();

    /// Another number stands for another content: what was long in coming must not replace what the person
    /// has copied since.
    static int revision();

    /// The files that were copied; addresses of the web are none.
    static QList<QUrl> files();
    /// Whether a picture was copied, and not a text that a word processor added a picture to.
    static bool holdsPicture();
    /// Null when there is none, or none that can be read.
    static Task<QImage> picture();
};
