#include "CommonGroupsModel.h"

#include "ChatWindows.h"
#include "Inbox.h"

#include <algorithm>

QList<Chat> groupsInCommon(const QList<Chat>& chats, const QString& person) {
    QList<Chat> groups;
    std::ranges::copy_if(chats, std::back_inserter(groups), [&](const Chat& chat) {
        return chat.type == u"group" && chat.visible() && chat.memberIds && chat.memberIds->contains(person);
    });
    return groups;
}

void CommonGroupsModel::update() {
    std::vector<Row> list;
    change.observe([&] {
        for (const auto& group : groupsInCommon(store->inbox.chats.value(), person))
            list.push_back({group.conversationId, group.name(), group, ProfileSubject::of(group)});
    });
    rows.set(std::move(list));
}

void CommonGroupsModel::open(const Chat& chat, bool ownWindow) {
    if (ownWindow)
        store->session.get<ChatWindows>().open(chat);
    else
        store->select(chat);
}

#include "moc_CommonGroupsModel.cpp"
