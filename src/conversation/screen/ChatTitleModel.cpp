#include "ChatTitleModel.h"

#include "Membership.h"

ChatTitleModel::ChatTitleModel() {
    chat.setBinding([this] { return room.value() ? room->chat.value() : Chat(); });
    subject.setBinding([this] { return ProfileSubject::of(chat.value()); });
    name.setBinding([this] { return room.value() ? chat.value().name() : QString(); });
    members.setBinding([this]() -> QString {
        if (!room.value() || chat.value().type != u"group" || room->membership.members().empty())
            return {};
        const auto count = room->membership.members().size();
        return count == 1 ? tr("1 member") : tr("%1 members").arg(count);
    });
    muted.setBinding([this] { return room.value() && chat.value().muteNotifications.value_or(false); });
}

#include "moc_ChatTitleModel.cpp"
