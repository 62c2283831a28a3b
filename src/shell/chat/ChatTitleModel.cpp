#include "ChatTitleModel.h"

#include "Membership.h"

void ChatTitleModel::begin() {
    chat.setBinding([this] { return conversation->chat.value(); });
    subject.setBinding([this] { return ProfileSubject::of(chat.value()); });
    name.setBinding([this] { return chat.value().name(); });
    members.setBinding([this]() -> QString {
        if (chat.value().type != u"group" || conversation->membership.members().empty())
            return {};
        const auto count = conversation->membership.members().size();
        return count == 1 ? tr("1 member") : tr("%1 members").arg(count);
    });
    muted.setBinding([this] { return chat.value().muteNotifications.value_or(false); });
}

#include "moc_ChatTitleModel.cpp"
