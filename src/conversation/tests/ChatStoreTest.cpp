#include "ChatStore.h"
#include "Clock.h"
#include "Defaults.h"
#include "RecentChats.h"
#include "SignedIn.h"

#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

const QByteArray inboxRoute = "/api/v1/conversations/inbox";
const QByteArray messagesRoute = "/api/v1/conversations/{id}/messages";
const QByteArray readRoute = "/api/v1/user-conversations/{id}/read";
const QByteArray openRoute = "/api/v1/conversations/{id}/open";

/// Nora's program, with chats in which others write.
class ChatStoreTest : public testing::Test {
protected:
    ChatStore& store() { return nora.app.chatStore(*nora.app.account()); }
    service::Server& server() { return nora.service.server; }

    /// The program is shut and started again: the service and the disk are the same.
    void restart() {
        store().stopListening();
        nora.restart();
    }
    /// Opens the channel, as the main window does.
    void connect() {
        bool connected = false;
        const auto heard = QObject::connect(&store(), &ChatStore::received, [&](const ChatEvent& event) {
            connected |= event.type == u"connected";
        });
        store().attachWindow();
        EVENTUALLY(connected);
        QObject::disconnect(heard);
    }
    Chat row(const QString& id) {
        for (const auto& row : store().chats.value())
            if (row.conversationId == id)
                return row;
        ADD_FAILURE() << "There is no such row.";
        return {};
    }
    QStringList titles() {
        QStringList titles;
        for (const auto& row : store().chats.value())
            titles += row.title;
        return titles;
    }
    size_t count(const QByteArray& method, const QByteArray& route) {
        return server().requests(method, route).size();
    }
    static QStringList texts(const Conversation& chat) {
        QStringList texts;
        for (const auto& message : chat.displayedMessages())
            texts += message->content.displayText();
        return texts;
    }
    std::vector<QString> openChats(int number) {
        std::vector<QString> ids;
        for (int chat = 0; chat < number; ++chat) {
            const auto name = QStringLiteral("friend%1").arg(chat);
            ids.push_back(nora.service.direct("nora", name));
            nora.service.say(ids.back(), name, "Hello");
        }
        return ids;
    }

    SignedIn nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString omar = nora.service.direct("nora", "omar");
};

} // namespace
