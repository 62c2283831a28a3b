#include "AttachmentFile.h"

#include "AttachmentActions.h"
#include "ChatDraft.h"
#include "ChatRowModel.h"
#include "MediaCache.h"
#include "Membership.h"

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
    auto& actions = room->get<AttachmentActions>();
    if (const auto* const row = qobject_cast<ChatRowModel*>(place)) {
        actions.open(part,
                     [inbox = QPointer(row->inbox.value()), chat = row->chat.value()](const QString& file) {
                         if (inbox)
                             inbox->drop(chat, {QUrl::fromLocalFile(file)});
                     });
        return;
    }
    actions.open(part, [chat = qobject_cast<Conversation*>(place)->shared_from_this()](const QString& file) {
        chat->draft.imports.add(QList{QUrl::fromLocalFile(file)});
    });
}

#include "moc_AttachmentFile.cpp"
