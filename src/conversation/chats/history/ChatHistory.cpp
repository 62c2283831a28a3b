#include "ChatHistory.h"

#include "CallSessions.h"
#include "ChatHistoryNotifier.h"
#include "HistoryPassage.h"

#include <algorithm>

namespace {

bool countsAsSent(const ChatMessage& message, const QString& account) {
    static const QStringList others = {"recalled", "tickle", "activity"};
    return message.isOwn(account) && !others.contains(message.content.contentType.value_or(QString())) &&
           !spokenSession(message);
}

} // namespace

ChatHistory::ChatHistory(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation, &Conversation::historyReset, this, [this](Conversation::Reset reason) {
        passages.clear();
        quoted = std::map<QString, SharedMessage>();
        receipt = std::nullopt;
        if (reason == Conversation::Reset::lost)
            set({});
        else if (!loaded().callSources.empty())
            edit([](History& history) { history.callSources.clear(); });
    });
}

void ChatHistory::set(History history) {
    heldHistory = std::move(history);
    shown = loaded().transcript();
    const auto& messages = loaded().messages;
    const auto newest =
        std::find_if(messages.rbegin(), messages.rend(), [this](const SharedMessage& message) {
            return countsAsSent(*message, conversation.accountID());
        });
    sent = newest == messages.rend() ? std::nullopt : std::optional(*newest);
    Q_EMIT changed();
    Q_EMIT conversation.session.get<ChatHistoryNotifier>().messagesLoaded(conversation.id(), messages);
}

std::vector<std::shared_ptr<HistoryPassage>> ChatHistory::openPassages() const {
    std::vector<std::shared_ptr<HistoryPassage>> open;
    for (const auto& passage : passages)
        if (auto held = passage.lock())
            open.push_back(std::move(held));
    return open;
}

std::optional<SharedMessage> ChatHistory::loadedMessage(const QString& id) const {
    const auto find = [&](const History& history) -> std::optional<SharedMessage> {
        for (const auto& message : history.messages)
            if (message->messageId == id)
                return message;
        return std::nullopt;
    };
    if (auto message = find(loaded()))
        return message;
    for (const auto& passage : openPassages())
        if (auto message = find(passage->history()))
            return message;
    return std::nullopt;
}

std::optional<SharedMessage> ChatHistory::original(const QString& id) const {
    if (auto loaded = loadedMessage(id))
        return loaded;
    const auto known = quoted.value().find(id);
    return known == quoted.value().end() ? std::nullopt : std::optional(known->second);
}

void ChatHistory::keepQuoted(const SharedMessage& message) {
    auto messages = quoted.value();
    messages.insert_or_assign(message->messageId, message);
    quoted = messages;
}

std::vector<SharedMessage> ChatHistory::loadedRows() const {
    auto loaded = rows();
    const auto open = openPassages();
    if (open.empty())
        return loaded;
    QSet<QString> known;
    for (const auto& message : loaded)
        known.insert(message->messageId);
    for (const auto& passage : open) {
        for (const auto& message : passage->rows()) {
            if (known.contains(message->messageId))
                continue;
            known.insert(message->messageId);
            loaded.push_back(message);
        }
    }
    std::ranges::stable_sort(loaded, {}, [](const SharedMessage& message) { return message->sequenceId; });
    return loaded;
}

void ChatHistory::receiveRecall(const ChatMessage& message) {
    if (!message.recalled() || message.conversationId != conversation.id())
        return;
    Q_EMIT overtaken(message.messageId, &message);
    replace(message);
}

void ChatHistory::remove(const QString& id) {
    Q_EMIT overtaken(id, nullptr);
    const bool wasLoaded = loaded().message(id);
    for (const auto& passage : openPassages())
        passage->remove(id);
    if (wasLoaded || loaded().callSources.contains(id))
        edit([&](History& history) {
            std::erase_if(history.messages,
                          [&](const SharedMessage& message) { return message->messageId == id; });
            history.callSources.erase(id);
        });
    auto quotes = quoted.value();
    quotes.erase(id);
    quoted = quotes;
    withdraw(id);
    Q_EMIT outdated(id, wasLoaded);
}

void ChatHistory::withdraw(const QString& id) {
    Q_EMIT withdrawn(id);
    Q_EMIT conversation.session.get<ChatHistoryNotifier>().messageRemoved(conversation.id(), id);
}

void ChatHistory::replace(const ChatMessage& update) {
    const auto changedID = update.messageId;
    if (update.conversationId != conversation.id())
        return;
    const ChatMessage message = keepingAnswer(original(changedID).value_or(update), update);
    if (!message.visible()) {
        remove(changedID);
        return;
    }
    for (const auto& passage : openPassages())
        passage->replace(message);

    if (const auto* const known = loaded().message(changedID)) {
        if (*known != message) {
            edit([&](History& history) {
                const auto place =
                    std::ranges::find(history.messages, changedID,
                                      [](const SharedMessage& message) { return message->messageId; });
                *place = message;
            });
            Q_EMIT outdated(changedID, true);
        }
    } else if (message.recalled()) {
        Q_EMIT outdated(changedID, false);
    }
    if (quoted.value().contains(changedID))
        keepQuoted(message);
    if (loaded().callSources.contains(changedID))
        edit([&](History& history) { history.callSources.insert_or_assign(changedID, message); });
    Q_EMIT updated(message);
    if (message.recalled())
        withdraw(changedID);
}

#include "moc_ChatHistory.cpp"
