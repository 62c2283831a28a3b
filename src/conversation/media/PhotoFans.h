#pragma once

#include "Conversation.h"

/// What the button of a fan does.
class PhotoFans : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// The group is that of `arrangePhotos`.
    Q_INVOKABLE void toggle(Conversation* room, const QString& group, int first) const;
};
