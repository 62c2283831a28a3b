#include "AttachmentFile.h"

#include "MediaCache.h"
#include "NewAttachment.h"

#include <QMimeDatabase>

namespace {

/// Passes the file on as a plain file, even if it contains a photo or video.
Task<Attachment> copied(std::shared_ptr<Conversation> conversation, MessagePart part) {
    const auto file = co_await conversation->get<MediaCache>().exportFile(part);
    co_return co_await NewAttachment::copy(
        QUrl::fromLocalFile(file), part.mimeType.value_or(QMimeDatabase().mimeTypeForFile(file).name()));
}

} // namespace

AttachmentFile::AttachmentFile(std::shared_ptr<Conversation> conversation, MessagePart part)
    : FileForChats(conversation->session, conversation->id())
    , conversation(std::move(conversation))
    , part(std::move(part)) {}

Task<QString> AttachmentFile::exported() {
    return conversation->get<MediaCache>().exportFile(part);
}

/// Refuses photos, videos and recordings, because they would be sent as plain files. People can forward them
/// instead.
bool AttachmentFile::isAccepted(QObject* place) const {
    return part.type == u"file" && FileForChats::isAccepted(place);
}

FileForChats::Copy AttachmentFile::copy() const {
    return [conversation = conversation, part = part] { return copied(conversation, part); };
}

#include "moc_AttachmentFile.cpp"
