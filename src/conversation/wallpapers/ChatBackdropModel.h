#pragma once

#include "Conversation.h"

#include <QColor>
#include <QVariant>

/// What lies behind a chat, ready to be painted.
class ChatBackdropModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(Conversation*, room)
    /// At its strongest; not valid for none.
    DERIVED(QColor, color)
    DERIVED(bool, hasPhoto)
    /// The photo as a QImage; null while it is being read, and when that fails.
    DERIVED(QVariant, picture)

public:
    ChatBackdropModel();
    ~ChatBackdropModel() override;

private:
    struct Photo;

    void readPhoto();

    ObservedValue<QByteArray> photo;
    QPropertyNotifier photoChange;
    std::shared_ptr<const Photo> shown;
    RunningTask reading;
    TaskScope scope;
};
