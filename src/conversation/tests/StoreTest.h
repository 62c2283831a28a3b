#pragma once

#include "ChatStore.h"
#include "Clock.h"
#include "SignedIn.h"

#include <algorithm>

inline const QByteArray inboxRoute = "/api/v1/conversations/inbox";
inline const QByteArray messagesRoute = "/api/v1/conversations/{id}/messages";

/// Nora's chats with Hana and Omar, who write to her.
class StoreTest : public testing::Test {
protected:
    void start() { store = std::make_unique<ChatStore>(nora.session()); }
    /// As the main window does.
    void connect() {
        bool connected = false;
        const auto heard = QObject::connect(store.get(), &ChatStore::received, [&](const ChatEvent& event) {
            connected |= event.type == u"connected";
        });
        store->attachWindow();
        EVENTUALLY(connected);
        QObject::disconnect(heard);
    }
    service::Server& server() { return nora.service.server; }
    size_t requests(const QByteArray& route) { return server().requests("GET", route).size(); }

    Chat row(const QString& id) const {
        const auto& rows = store->chats.value();
        const auto found = std::ranges::find(rows, id, &Chat::conversationId);
        return found == rows.end() ? Chat() : *found;
    }
    std::shared_ptr<Conversation> open(const QString& id) {
        store->select(row(id));
        const auto chat = store->retainedRoom(id);
        await(chat->load({}));
        return chat;
    }
    static QStringList texts(const Conversation& chat) {
        QStringList texts;
        for (const auto& message : chat.displayedMessages())
            texts += message->content.displayText();
        return texts;
    }
    void change(const QString& message, const std::function<void(service::Message&)>& change) {
        nora.service.chats.change(*nora.service.world.messages.find(message), change);
    }

    ManualClock clock;
    SignedIn nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString omar = nora.service.direct("nora", "omar");
    const QString hello = nora.service.say(hana, "hana", "Hello");
    const QString hey = nora.service.say(omar, "omar", "Hey");
    std::unique_ptr<ChatStore> store = std::make_unique<ChatStore>(nora.session());
};
