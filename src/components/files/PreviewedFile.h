#pragma once

#include "Attempt.h"

#include <QSize>
#include <QtQml/qqmlregistration.h>

/// A file of this computer, looked at without a program of its own.
class PreviewedFile : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    /// What the preview has to show; of others there is only the name.
    enum Kind { Unknown, Picture, Video, Sound, Text, Pages, Other };
    Q_ENUM(Kind)

    OBSERVED(QString, path)
    DERIVED(Kind, kind)
    DERIVED(QString, name)
    /// How large the file is, as the person reads it.
    DERIVED(QString, amount)
    /// Of a picture, as it is seen.
    DERIVED(QSize, size)
    /// The beginning of a text.
    DERIVED(QString, text)
    ATTEMPT(opening)

    PreviewedFile();

    /// In the program that the person has chosen for its kind, which can't change it.
    Q_INVOKABLE void open();

private:
    Task<> look(QString path);

    QPropertyNotifier change;
    RunningTask looking;
    TaskScope scope;
};
