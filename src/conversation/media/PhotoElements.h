#pragma once

#include <QSizeF>
#include <QVariantList>
#include <vector>

class ExpandedPhotos;

/// A photo of a message, or of one that is still to be sent.
struct ShownPhoto {
    QString name;
    /// In the web.
    QString url;
    /// The path of one on this computer.
    QString file;
    /// In a chat: see `mediaRoom`.
    QSizeF size;
};

/// What shows photos that were sent together, as `MessageContent` takes it. `first` is the place of the first
/// one among the message's attachments.
QVariantMap photosElement(const std::vector<ShownPhoto>& photos, int first);

/// Marks those of a message's photos that the user has unfolded. `group` names the message: a send and the
/// message that comes of it have the same name.
void showExpandedPhotos(QVariantList& elements, const ExpandedPhotos& expanded, const QString& group);
