#pragma once

#include "Conversation.h"

#include <QColor>
#include <QVariant>

/// The wallpaper of a chat, ready to be painted.
class ChatBackdropModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(Conversation*, conversation)
    /// The colour at full strength, or an invalid one if there is none.
    DERIVED(QColor, color)
    DERIVED(bool, hasPhoto)
    /// The photo as a `QImage`. Null while it is being read, and if that fails.
    DERIVED(QVariant, picture)

public:
    ChatBackdropModel();
    ~ChatBackdropModel() override;

private:
    struct Photo;

    void readPhoto();

    ObservedValue<QByteArray> photo;
    std::shared_ptr<const Photo> shown;
    RunningTask reading;
    TaskScope scope;
};
