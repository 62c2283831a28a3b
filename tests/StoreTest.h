#pragma once

#include "ChatEvents.h"
#include "ChatStore.h"
#include "Clock.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "SignedInUser.h"

#include <algorithm>

inline const QByteArray inboxRoute = "/api/v1/conversations/inbox";
inline const QByteArray messagesRoute = "/api/v1/conversations/{id}/messages";

/// Nora's chats with Hana and Omar, who write to her.
class StoreTest : public testing::Test {
protected:
    void start() { store = &nora.restart().get<ChatStore>(); }
    /// Connects to the realtime channel, like the main window does.
    void connect() {
        bool connected = false;
        const auto heard =
            QObject::connect(&store->events, &ChatEvents::received,
                             [&](const ChatEvent& event) { connected |= event.type == u"connected"; });
        store->attachWindow();
        EVENTUALLY(connected);
        QObject::disconnect(heard);
    }
    service::Server& server() { return nora.service.server; }
    size_t requests(const QByteArray& route) { return server().requests("GET", route).size(); }

    Chat row(const QString& id) const {
        const auto& rows = store->inbox.chats.value();
        const auto found = std::ranges::find(rows, id, &Chat::conversationId);
        return found == rows.end() ? Chat() : *found;
    }
    std::shared_ptr<Conversation> open(const QString& id) {
        store->select(row(id));
        const auto chat = store->retainedConversation(id);
        await(chat->historySync.load({}));
        return chat;
    }
    static QStringList texts(const Conversation& chat) {
        QStringList texts;
        for (const auto& message : chat.history.rows())
            texts += message->content.displayText();
        return texts;
    }
    void change(const QString& message, const std::function<void(service::Message&)>& change) {
        nora.service.chats.change(*nora.service.world.messages.find(message), change);
    }

    ManualClock clock;
    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString omar = nora.service.direct("nora", "omar");
    const QString hello = nora.service.say(hana, "hana", "Hello");
    const QString hey = nora.service.say(omar, "omar", "Hey");
    ChatStore* store = &nora.restart().get<ChatStore>();
};
