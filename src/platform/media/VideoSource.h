#pragma once

#include <QImage>
#include <QQmlEngine>

/// The base class of everything that provides moving pictures to a `VideoPicture`.
class VideoSource : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It is a base class.")

public:
    using QObject::QObject;

    /// The newest picture, or null before the first one.
    virtual QImage picture() const = 0;

Q_SIGNALS:
    void pictureChanged();
};
