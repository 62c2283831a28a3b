#pragma once

#include <QImage>
#include <QQmlEngine>

/// Something that moves, for a `VideoPicture` to show.
class VideoSource : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It is what others have in common.")

public:
    using QObject::QObject;

    /// The newest; null before the first.
    virtual QImage picture() const = 0;

Q_SIGNALS:
    void pictureChanged();
};
