#pragma once

#include <QSizeF>
#include <QVariantList>
#include <vector>

class Session;

/// A photo of a message, or of one that is still to be sent.
struct ShownPhoto {
    QString name;
    /// The `ChatMediaItem` of one that was sent.
    QVariant media;
    /// The path of one that is still to be.
    QString file;
    /// In a chat: see `mediaRoom`.
    QSizeF size;
};

/// What shows photos that were sent together, as `MessageContent` takes it. `first` is the place of the first
/// one among the message's attachments.
QVariantMap photosElement(const std::vector<ShownPhoto>& photos, int first);

/// Marks those of a message's photos that the user has unfolded, and which one lies in front of the others.
/// `group` names the message: a send and the message that comes of it have the same name.
void arrangePhotos(QVariantList& elements, const Session& session, const QString& group);
