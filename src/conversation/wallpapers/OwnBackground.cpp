#include "OwnBackground.h"

#include "DefaultBackground.h"
#include "Membership.h"

OwnBackground::OwnBackground(Conversation& room)
    : ChatPart(room) {
    file.setBinding([&room] {
        return room.accessDenied
                   ? std::nullopt
                   : ChatBackgroundFile::ofChat(room.chat, room.membership.details, room.accountID());
    });
    file.onChange(this, [this] { background.load(file); });
    background.load(file);
    connect(&room.session.get<DefaultBackground>(), &DefaultBackground::overridesRemoved, this,
            [this](bool all) {
                background.reset(all ? file.value() : std::nullopt);
                background.load(file);
            });
}

ChatWallpaper OwnBackground::shown() const {
    if (!file.value())
        return {};
    const auto& own = background.choice.value();
    return own.isStandard() ? room.session.get<DefaultBackground>().background.choice.value() : own;
}
