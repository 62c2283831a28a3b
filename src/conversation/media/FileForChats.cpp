#include "FileForChats.h"

#include "ChatDraft.h"
#include "ChatRowModel.h"
#include "Conversation.h"
#include "Membership.h"

FileForChats::FileForChats(Session session, QString origin)
    : session(std::move(session))
    , origin(std::move(origin)) {}

bool FileForChats::isAccepted(QObject* place) const {
    if (const auto* const row = qobject_cast<ChatRowModel*>(place))
        return row->inbox.value() && row->inbox->chats.value() &&
               isOther(row->inbox->chats->session, row->chat.value().conversationId);
    const auto* const chat = qobject_cast<Conversation*>(place);
    return chat && isOther(chat->session, chat->id()) && !chat->membership.postingRestriction();
}

bool FileForChats::isOther(const Session& owner, const QString& chat) const {
    return owner.isCurrent() && session.isCurrent() && owner.account.id == session.account.id &&
           chat != origin;
}

void FileForChats::receive(QObject* place) {
    if (!isAccepted(place))
        return;
    const auto* const row = qobject_cast<ChatRowModel*>(place);
    auto* const chat = row ? row->inbox->openForDrop(row->chat) : qobject_cast<Conversation*>(place);
    if (!chat)
        return;
    auto& imports = chat->draft.imports;
    // Without files, this only checks whether the person may write there.
    if (row)
        imports.addUnseen({});
    imports.add(copy());
}

#include "moc_FileForChats.cpp"
