#include "AttachmentFile.h"

#include "AttachmentActions.h"
#include "MediaCache.h"
#include "Membership.h"

AttachmentFile::AttachmentFile(std::shared_ptr<Conversation> room, MessagePart part)
    : room(std::move(room))
    , part(std::move(part)) {}

Task<QString> AttachmentFile::exported() {
    return room->get<MediaCache>().exportFile(part);
}

bool AttachmentFile::isAccepted(QObject* place) const {
    const auto* chat = qobject_cast<Conversation*>(place);
    return chat && chat->id() != room->id() && chat->accountID() == room->accountID() &&
           !chat->membership.postingRestriction();
}

void AttachmentFile::receive(QObject* place) {
    if (isAccepted(place))
        room->get<AttachmentActions>().attach(part, qobject_cast<Conversation*>(place)->shared_from_this());
}

#include "moc_AttachmentFile.cpp"
