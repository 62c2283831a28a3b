#pragma once

#include "AgentActs.h"
#include "ChatDecision.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "SignedInUser.h"

/// A chat in which Nora's agent Scout asks her for decisions.
struct DecisionTestChat {
    /// Sends a request with this content, and returns its message from the chat.
    SharedMessage ask(const QJsonObject& content) {
        const auto& chat = *nora.service.world.chats.find(chatID);
        const auto id =
            nora.service.agents.ask(chat, {.author = scout.id, .content = content, .role = "assistant"}).id;
        await(store.inbox.load({}));
        conversation = store.conversation(*store.inbox.row(chatID));
        await(conversation->historySync.load({}));
        return *conversation->history.loadedMessage(id);
    }
    QJsonObject approval() const {
        return service::approval(scout, "Book two seats?", "They are held for five minutes.", "98.00");
    }
    QJsonObject question(bool multiple = false) const {
        const auto option = [](const QString& id, const QString& label) {
            return QJsonObject{{"id", id}, {"label", label}};
        };
        return {{"content_type", "text"},
                {"parts", QJsonArray()},
                {"owner_question", QJsonObject{{"creator_user_id", nora.session().account.id},
                                               {"version", 1},
                                               {"multiple", multiple},
                                               {"question", "Which train?"},
                                               {"options", QJsonArray{option("early", "The early one"),
                                                                      option("late", "The late one")}},
                                               {"status", "pending"}}}};
    }
    const ChatDecision& decision(const SharedMessage& message) const {
        return *(*conversation->history.loadedMessage(message->messageId))->content.decision;
    }
    /// The bodies of the answers that have reached the service.
    std::vector<QJsonObject> answers() const {
        std::vector<QJsonObject> bodies;
        for (const auto& request : nora.service.server.requests("POST", answerRoute))
            bodies.push_back(request.json());
        return bodies;
    }

    static inline const QByteArray askRoute = "/api/v1/messages/{message}/ask";
    static inline const QByteArray answerRoute = askRoute + "/answer";

    SignedInUser nora;
    const service::Account& scout = nora.service.agent("scout", "nora");
    const QString chatID = nora.service.direct("nora", "scout");
    ChatStore& store = nora.session().get<ChatStore>();
    std::shared_ptr<Conversation> conversation;
};
