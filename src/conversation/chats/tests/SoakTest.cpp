#include "ChatDeliveryQueue.h"
#include "ChatDraft.h"
#include "ChatEvents.h"
#include "ChatHistory.h"
#include "ChatReadState.h"
#include "ChatStore.h"
#include "Clock.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Outbox.h"
#include "SignedInUser.h"

#include <QRandomGenerator>
#include <QTcpServer>
#include <QTcpSocket>
#include <algorithm>

namespace {

int random(int below) {
    return int(QRandomGenerator::global()->bounded(below));
}

/// A proxy to the service. Every third connection breaks after a random number of bytes.
class BadLine : public QTcpServer {
public:
    explicit BadLine(const QString& host)
        : port(quint16(host.section(':', 1).toInt())) {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this] {
            while (auto* const client = nextPendingConnection())
                join(*client);
        });
    }
    QString host() const { return QStringLiteral("127.0.0.1:%1").arg(serverPort()); }

    bool isMended = false;
    int connections = 0;
    int broken = 0;

private:
    void join(QTcpSocket& client) {
        auto* const service = new QTcpSocket(&client);
        // Long connections transfer a lot of data, so their limit is renewed from time to time.
        auto left = std::make_shared<int>(allowance());
        pass(client, *service, left);
        pass(*service, client, left);
        connect(&client, &QTcpSocket::disconnected, &client, &QObject::deleteLater);
        connect(service, &QTcpSocket::disconnected, &client, &QTcpSocket::disconnectFromHost);
        service->connectToHost(QHostAddress::LocalHost, port);
    }
    int allowance() {
        ++connections;
        return connections % 3 == 0 ? random(60'000) : 1'000'000;
    }
    void pass(QTcpSocket& from, QTcpSocket& to, const std::shared_ptr<int>& left) {
        connect(&from, &QTcpSocket::readyRead, &to, [this, &from, &to, left] {
            const auto bytes = from.readAll();
            *left -= int(bytes.size());
            if (isMended || *left > 0) {
                to.write(bytes);
                return;
            }
            ++broken;
            to.write(bytes.left(bytes.size() / 2));
            to.flush();
            from.abort();
            to.abort();
        });
    }

    const quint16 port;
};

/// Nora writes and reads in her chats and switches between them, while others write to her.
class Evening {
public:
    void begin() {
        store = &nora.restart().get<ChatStore>();
        QObject::connect(&store->events, &ChatEvents::received, [this](const ChatEvent& event) {
            if (event.type == u"connected")
                scope.start(store->refresh({.history = true, .recheck = true}));
        });
        store->attachWindow();
    }

    void act() {
        const auto& chat = chats[size_t(random(int(chats.size())))];
        const auto open = store->active.value() ? store->active->shared_from_this() : nullptr;
        switch (random(12)) {
        case 0:
            if (const auto row = rowOf(chat))
                store->select(*row);
            break;
        case 1:
        case 2:
        case 3:
            if (open)
                write(open);
            break;
        case 4:
        case 5:
            if (open)
                store->session.get<ChatReadState>().acknowledge(open, ChatReadReason::openAndRead);
            break;
        case 6:
            if (random(40) == 0)
                begin(); // the program restarts
            break;
        default:
            nora.service.say(chat, random(2) ? "hana" : "omar", QString::number(++others));
        }
        retry();
    }

    std::optional<Chat> rowOf(const QString& id) const {
        const auto& rows = store->inbox.chats.value();
        const auto found = std::ranges::find(rows, id, &Chat::conversationId);
        return found == rows.end() ? std::nullopt : std::optional(*found);
    }

    void write(const std::shared_ptr<Conversation>& chat) {
        auto editor = chat->draft.editor();
        editor.updateText(QStringLiteral("own %1").arg(++own));
        chat->draft.setEditor(editor);
        store->deliveryQueue.submit(chat);
        written[chat->id()].append(editor.text);
    }

    /// Messages that were interrupted by a restart need a manual retry.
    void retry() {
        for (const auto& id : chats)
            if (const auto chat = store->retainedConversation(id))
                if (const auto* const failed = chat->outbox.failedSend(); failed && failed->retryable)
                    scope.start(store->deliveryQueue.retryAfterCheckingDelivery(chat, failed->id()));
    }

    QStringList arrived(const QString& chat) {
        QStringList texts;
        for (const auto* message : nora.service.chats.history(chat))
            if (message->author == nora.service.id("nora"))
                texts += message->content["parts"][0]["text"].toString();
        return texts;
    }
    QStringList inService(const QString& chat) {
        QStringList ids;
        for (const auto* message : nora.service.chats.history(chat))
            ids += message->id;
        return ids;
    }
    static QStringList shown(const Conversation& chat) {
        QStringList ids;
        for (const auto& message : chat.history.loaded().messages)
            ids += message->messageId;
        return ids;
    }

    SignedInUser nora;
    BadLine line{nora.service.server.host()};
    std::vector<QString> chats{nora.service.group("Trip", {"nora", "hana", "omar"}),
                               nora.service.group("Work", {"hana", "nora", "omar"}),
                               nora.service.group("Music", {"omar", "hana", "nora"})};
    std::map<QString, QStringList> written;
    int own = 0;
    int others = 0;
    ChatStore* store = nullptr;
    TaskScope scope;
};

} // namespace

/// A manual test. Set SOAK to the number of seconds that it should run.
TEST(Soak, DISABLED_LosesDuplicatesAndMixesNothingOnABadConnection) {
    Evening evening;
    evening.nora.service.server.keepRequests(false);
    Hosts::current() = {
        .api = evening.line.host(), .web = evening.line.host(), .content = evening.line.host()};
    for (const auto& chat : evening.chats)
        evening.nora.service.say(chat, "hana", "Hello");
    evening.begin();

    QTimer pulse;
    QObject::connect(&pulse, &QTimer::timeout, [&] { evening.act(); });
    pulse.start(50);
    const QDeadlineTimer end(std::chrono::seconds(qEnvironmentVariableIntValue("SOAK")));
    while (!end.hasExpired())
        waitUntil([&] { return end.hasExpired(); });
    pulse.stop();
    evening.line.isMended = true;

    for (const auto& id : evening.chats) {
        EVENTUALLY(evening.rowOf(id));
        evening.store->select(evening.rowOf(id));
        const auto chat = evening.store->retainedConversation(id);
        const auto isSent = [&] {
            evening.retry();
            return chat->outbox.sends().empty();
        };
        for (int wait = 0; wait < 10 && !isSent(); ++wait)
            waitUntil(isSent);
        EXPECT_TRUE(chat->outbox.sends().empty());
        EXPECT_EQ(evening.arrived(id), evening.written[id]);

        await(chat->historySync.load({.recheck = true}));
        while (chat->history.loaded().cursor)
            await(chat->historySync.load({.older = true}));
        EXPECT_EQ(Evening::shown(*chat), evening.inService(id));
        evening.store->session.get<ChatReadState>().acknowledge(chat, ChatReadReason::read);
    }
    EVENTUALLY(evening.store->inbox.unreadCount == 0 && evening.store->inbox.loaded);
    await(evening.store->inbox.load({}));
    for (const auto& row : evening.store->inbox.chats.value())
        EXPECT_EQ(row.unreadCount, 0);
    printf("%d own messages, %d others, %d connections, %d broken\n", evening.own, evening.others,
           evening.line.connections, evening.line.broken);
}
