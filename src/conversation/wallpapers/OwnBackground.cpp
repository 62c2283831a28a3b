#include "OwnBackground.h"

#include "DefaultBackground.h"
#include "Membership.h"

OwnBackground::OwnBackground(Conversation& conversation)
    : ChatPart(conversation) {
    file.setBinding([&conversation] {
        return conversation.accessDenied
                   ? std::nullopt
                   : ChatBackgroundFile::ofChat(conversation.chat, conversation.membership.details,
                                                conversation.accountID());
    });
    file.onChange(this, [this] { background.load(file); });
    background.load(file);
    connect(&conversation.session.get<DefaultBackground>(), &DefaultBackground::overridesRemoved, this,
            [this](bool all) {
                background.reset(all ? file.value() : std::nullopt);
                background.load(file);
            });
}

ChatWallpaper OwnBackground::shown() const {
    if (!file.value())
        return {};
    const auto& own = background.choice.value();
    return own.isStandard() ? conversation.session.get<DefaultBackground>().background.choice.value() : own;
}
