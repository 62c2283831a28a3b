#pragma once

#include "AsyncAction.h"

#include <QSize>
#include <QtQml/qqmlregistration.h>

/// The content of a local file, for a preview without another program.
class PreviewedFile : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    /// How the preview shows the file. For `Other`, it only shows the name and the size.
    enum Kind { Unknown, Picture, Video, Sound, Text, Pages, Other };
    Q_ENUM(Kind)

    OBSERVED(QString, path)
    DERIVED(Kind, kind)
    DERIVED(QString, name)
    /// The size of the file as a text.
    DERIVED(QString, amount)
    /// The size of a picture after it has been turned upright.
    DERIVED(QSize, size)
    /// The beginning of a text.
    DERIVED(QString, text)
    ASYNC_ACTION(opening)

    PreviewedFile();

    /// Opens the file in the person's default program, which can't change it.
    Q_INVOKABLE void open();

private:
    Task<> inspect(QString path);

    RunningTask looking;
    TaskScope scope;
};
