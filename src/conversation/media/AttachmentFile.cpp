#include "AttachmentFile.h"

#include "MediaCache.h"
#include "NewAttachment.h"

#include <QMimeDatabase>

namespace {

/// It goes on as it came, also when it holds a photo or video.
Task<Attachment> copied(std::shared_ptr<Conversation> room, MessagePart part) {
    const auto file = co_await room->get<MediaCache>().exportFile(part);
    co_return co_await NewAttachment::copy(
        QUrl::fromLocalFile(file), part.mimeType.value_or(QMimeDatabase().mimeTypeForFile(file).name()));
}

} // namespace

AttachmentFile::AttachmentFile(std::shared_ptr<Conversation> room, MessagePart part)
    : FileForChats(room->session, room->id())
    , room(std::move(room))
    , part(std::move(part)) {}

Task<QString> AttachmentFile::exported() {
    return room->get<MediaCache>().exportFile(part);
}

/// Photos, videos and recordings would arrive as mere files. They can be forwarded.
bool AttachmentFile::isAccepted(QObject* place) const {
    return part.type == u"file" && FileForChats::isAccepted(place);
}

FileForChats::Copy AttachmentFile::copy() const {
    return [room = room, part = part] { return copied(room, part); };
}

#include "moc_AttachmentFile.cpp"
