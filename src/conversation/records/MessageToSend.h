#pragma once

#include "Boxed.h"
#include "MessageLink.h"
#include "UploadedFile.h"

#include <QStringList>
#include <QUuid>

struct SharedPart;

/// Everything that a message of one's own can carry on its way to the service.
struct MessageToSend {
    /// Upper-case UUID text, sent unchanged.
    QString requestId;
    QString text;
    std::optional<UploadedFile> file;
    /// The file goes as a plain file, whatever it holds.
    bool asFile = false;
    std::optional<QString> parentId;
    /// User ids; only groups have mentions.
    QStringList mentions;
    std::vector<QJsonObject> inlineParts;
    std::optional<MessageLink> linkPreview;
    /// The parts of the message that is forwarded.
    Boxed<std::vector<SharedPart>> copy;
    std::optional<QUuid> stickerId;
    std::optional<QUuid> quotedPost;
};
