#pragma once

#include "ChatMediaItem.h"

#include <QSizeF>
#include <QVariantList>
#include <vector>

class Session;

/// A photo of a message that was sent or is still to be sent.
struct ShownPhoto {
    QString name;
    /// Missing if the photo hasn't been sent yet.
    ChatMediaItem media;
    /// The path of a photo that hasn't been sent yet.
    QString file;
    /// The size in the chat: see `maximumMediaSize`.
    QSizeF size;
};

/// Returns the element for photos that were sent together, for `MessageContent`. `first` is the index of the
/// first one among the message's attachments.
QVariantMap photosElement(const std::vector<ShownPhoto>& photos, int first);

/// Sets which groups of photos are expanded, and which photo is in front of the others. `group` identifies
/// the message, and doesn't change when an outgoing message has been sent.
void arrangePhotos(QVariantList& elements, const Session& session, const QString& group);
