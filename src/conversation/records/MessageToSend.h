#pragma once

#include "Boxed.h"
#include "MessageLink.h"
#include "UploadedFile.h"

#include <QStringList>
#include <QUuid>

struct SharedPart;

/// A message to be sent, with everything that it can contain.
struct MessageToSend {
    /// Upper-case UUID text, sent unchanged.
    QString requestId;
    QString text;
    std::optional<UploadedFile> file;
    /// Send the file as a plain file, even if it is a photo or a video.
    bool asFile = false;
    std::optional<QString> parentId;
    /// User ids; only groups have mentions.
    QStringList mentions;
    std::vector<QJsonObject> inlineParts;
    std::optional<MessageLink> linkPreview;
    /// For a forwarded message: the parts of the original.
    Boxed<std::vector<SharedPart>> copy;
    std::optional<QUuid> stickerId;
    std::optional<QUuid> quotedPost;
};
