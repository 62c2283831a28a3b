#include "ConversationAvatarModel.h"

ConversationAvatarModel::ConversationAvatarModel() {
    name.setBinding([this] { return chat.value().name(); });
    url.setBinding([this] { return chat.value().avatarUrl.value_or(QString()); });
    tiles.setBinding([this] {
        QVariantList shown;
        if (store.value())
            for (const auto& tile : store->session.get<GroupAvatars>().tiles(chat))
                shown.append(QVariantMap{{"name", tile.name}, {"url", tile.url}});
        return shown;
    });
    wanted.setBinding([this] {
        const auto ids = chat.value().avatarMemberIDs();
        return store.value() && !ids.isEmpty() ? QStringList(chat.value().conversationId) + ids : ids;
    });
    wanted.onChange(this, &ConversationAvatarModel::load);
}

ConversationAvatarModel::~ConversationAvatarModel() {
    if (session && session->isCurrent())
        session->get<GroupAvatars>().requestAvatar(this, std::nullopt);
}

void ConversationAvatarModel::load() {
    if (!store.value())
        return;
    session = store->session;
    const bool isGroup = !wanted.value().isEmpty();
    session->get<GroupAvatars>().requestAvatar(this, isGroup ? std::optional(chat.value()) : std::nullopt);
}

#include "moc_ConversationAvatarModel.cpp"
