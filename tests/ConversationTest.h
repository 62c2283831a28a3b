#pragma once

#include "HistorySync.h"
#include "SignedInUser.h"

/// A chat between Nora, who is signed in, and Hana.
class ConversationTest : public testing::Test {
protected:
    Chat row() {
        const auto& chat = *nora.service.world.chats.find(conversation);
        return fromJson<Chat>(nora.service.chats.row(chat, nora.service.id("nora")), Keys::snakeCase);
    }
    std::shared_ptr<Conversation> open() {
        return makeSharedDeletedLater<Conversation>(row(), nora.session());
    }
    void say(int from, int to) {
        for (int number = from; number <= to; ++number)
            ids.push_back(nora.service.say(conversation, "hana", QString::number(number)));
    }
    /// Nora has left the chat and joined it again.
    void comeBack() {
        nora.service.chats.changeMember(
            *nora.service.world.chats.find(conversation), nora.service.id("nora"),
            [](service::Member& member) { member.membership = "the second stay"; });
    }
    const service::Message& message(const QString& id) { return *nora.service.world.messages.find(id); }
    static QStringList texts(const Conversation& chat) {
        QStringList texts;
        for (const auto& message : chat.history.rows())
            texts += message->content.displayText();
        return texts;
    }

    SignedInUser nora;
    const QString conversation = nora.service.direct("nora", "hana");
    std::vector<QString> ids;
};
