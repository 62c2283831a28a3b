#pragma once

#include "ChatEvents.h"
#include "ChatStore.h"
#include "ComputerSettings.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <algorithm>

/// Shows Nora's chats like the main window.
class ChatScreenTest : public ViewTest {
protected:
    ChatScreenTest() {
        start();
        settings().showScrollButton = true;
    }
    ~ChatScreenTest() override {
        show("Item {}");
        settings().showScrollButton = false;
    }

    ComputerSettings& settings() {
        return *engine.singletonInstance<ComputerSettings*>(qmlTypeId("Vyn", 1, 0, "ComputerSettings"));
    }

    void start() {
        show("Item {}");
        store = &nora.restart().get<ChatStore>();
        store->attachWindow();
        // Wait for the channel: without a main window, nothing loads the messages that arrive before it is
        // open.
        EVENTUALLY(store->inbox.loaded && store->events.isOpen());
        view = show(R"(Item {
                    id: window
                    required property ChatStore store
                    width: 700
                    height: 600
                    Repeater {
                        model: window.store.active ? [window.store.active] : []
                        ChatScreen {
                            required property Conversation modelData
                            anchors.fill: parent
                            store: window.store
                            conversation: modelData
                        }
                    }
                    Sheet {
                        objectName: "sheet"
                        title: "Above the chat"
                    }
                })",
                    {{"store", QVariant::fromValue(store)}});
    }
    Conversation& open(const QString& chat) {
        select(chat);
        EVENTUALLY(!store->active->historySync.initial() && store->active->membership.details.value());
        return *store->active.value();
    }
    void select(const QString& chat) {
        const auto row = [&] {
            return std::ranges::find(store->inbox.chats.value(), chat, &Chat::conversationId);
        };
        EVENTUALLY(row() != store->inbox.chats.value().end());
        store->select(*row());
    }
    QString written() const { return focused()->property("text").toString(); }
    void say(const QString& chat, int count) {
        for (int number = 1; number <= count; ++number)
            nora.service.say(chat, "hana", QStringLiteral("Message %1").arg(number));
    }
    bool isInView(const QString& message) {
        const auto* const item = named(message);
        const auto y = item ? item->mapToScene({}).y() : -1;
        return y > 52 && y < 540;
    }

    static inline const QByteArray sentRoute = "/api/v1/conversations/{id}/messages";

    QQuickItem* view = nullptr;
    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString team = nora.service.group("Team", {"nora", "hana", "omar"});
    ChatStore* store = nullptr;
};
