#include "AttachmentFile.h"

#include "ChatDraft.h"
#include "ChatRowModel.h"
#include "MediaCache.h"
#include "Membership.h"
#include "NewAttachment.h"

#include <QMimeDatabase>

namespace {

/// It goes on as it came, not as a photo or video that is made anew.
Task<Attachment> copied(std::shared_ptr<Conversation> room, MessagePart part) {
    const auto file = co_await room->get<MediaCache>().exportFile(part);
    co_return co_await NewAttachment::copy(
        QUrl::fromLocalFile(file), part.mimeType.value_or(QMimeDatabase().mimeTypeForFile(file).name()));
}

} // namespace

AttachmentFile::AttachmentFile(std::shared_ptr<Conversation> room, MessagePart part)
    : room(std::move(room))
    , part(std::move(part)) {}

Task<QString> AttachmentFile::exported() {
    return room->get<MediaCache>().exportFile(part);
}

bool AttachmentFile::isAccepted(QObject* place) const {
    if (const auto* const row = qobject_cast<ChatRowModel*>(place))
        return row->inbox.value() && row->inbox->chats.value() &&
               isOther(row->inbox->chats->session, row->chat.value().conversationId);
    const auto* const chat = qobject_cast<Conversation*>(place);
    return chat && isOther(chat->session, chat->id()) && !chat->membership.postingRestriction();
}

bool AttachmentFile::isOther(const MacSession& session, const QString& chat) const {
    return session.account.id == room->accountID() && chat != room->id();
}

void AttachmentFile::receive(QObject* place) {
    if (!isAccepted(place))
        return;
    const auto* const row = qobject_cast<ChatRowModel*>(place);
    auto* const chat = row ? row->inbox->openForDrop(row->chat) : qobject_cast<Conversation*>(place);
    if (!chat)
        return;
    auto& imports = chat->draft.imports;
    // Just for its question whether the person may write there.
    if (row)
        imports.addUnseen({});
    imports.add([room = room, part = part] { return copied(room, part); });
}

#include "moc_AttachmentFile.cpp"
