#pragma once

#include "Conversation.h"

/// The action of the button that expands or collapses a fan.
class PhotoFans : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// `group` is that of `arrangePhotos`.
    Q_INVOKABLE void toggle(Conversation* conversation, const QString& group, int first) const;
};
