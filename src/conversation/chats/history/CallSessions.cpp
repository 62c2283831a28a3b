#include "CallSessions.h"

#include "History.h"
#include "IdText.h"

#include <QRegularExpression>

namespace {

/// Extracts the session from the id of a request that a voice session has sent.
std::optional<QString> sessionOfRequest(const std::optional<QString>& request) {
    static const QRegularExpression session(QRegularExpression::anchoredPattern("[A-Za-z0-9_-]{1,256}"));
    if (!request || !request->startsWith("voice-thread:live:"))
        return std::nullopt;
    const auto pieces = request->split(':');
    if (pieces.size() != 5 || !isID(pieces[2]) || !isID(pieces[4]) || pieces[3].startsWith("phone-") ||
        !session.match(pieces[3]).hasMatch())
        return std::nullopt;
    return pieces[3];
}

bool isPlain(const ChatMessage& message) {
    return message.visible() && !message.content.decision &&
           !(message.metadata && message.metadata->billingBlock);
}

} // namespace

std::optional<QString> spokenSession(const ChatMessage& message) {
    if (!isPlain(message))
        return std::nullopt;
    if (message.content.contentType == u"voice_transcript") {
        const auto session = message.content.sessionId.value_or(QString());
        return session.isEmpty() || session.startsWith("phone-") ? std::nullopt : std::optional(session);
    }
    if (message.content.contentType != u"text")
        return std::nullopt;
    if (message.metadata)
        for (const auto& request : {message.metadata->requestId, message.metadata->runRequestId})
            if (auto session = sessionOfRequest(request))
                return session;
    return sessionOfRequest(message.requestId);
}

std::vector<QString> voiceSources(const ChatMessage& message) {
    if (!isPlain(message) || message.author.role != u"assistant" || message.content.contentType != u"text" ||
        spokenSession(message))
        return {};
    std::vector<QString> sources;
    if (message.parentId)
        sources.push_back(*message.parentId);
    if (!message.metadata)
        return sources;
    for (const auto& source :
         {message.metadata->companionSourceMessageId, message.metadata->wakeSourceMessageId})
        if (source)
            sources.push_back(*source);
    if (const auto& settled = message.metadata->settledSourceMessageIds)
        sources.insert(sources.end(), settled->begin(), settled->end());
    return sources;
}

std::map<QString, QString> History::callSessions() const {
    std::map<QString, std::set<QString>> sessions;
    std::map<QString, std::vector<QString>> answers;
    std::vector<QString> open;
    const auto look = [&](const ChatMessage& message) {
        if (const auto session = spokenSession(message)) {
            sessions[message.messageId].insert(*session);
            open.push_back(message.messageId);
        }
    };
    for (const auto& [id, message] : callSources)
        look(*message);
    for (const auto& message : messages)
        look(*message);
    if (open.empty())
        return {};

    const auto link = [&](const ChatMessage& message) {
        for (const auto& source : voiceSources(message))
            answers[source].push_back(message.messageId);
    };
    for (const auto& [id, message] : callSources)
        link(*message);
    for (const auto& message : messages)
        link(*message);

    while (!open.empty()) {
        const auto id = open.back();
        open.pop_back();
        const auto known = sessions[id];
        for (const auto& answer : answers[id]) {
            auto& reached = sessions[answer];
            const auto before = reached.size();
            reached.insert(known.begin(), known.end());
            if (reached.size() != before)
                open.push_back(answer);
        }
    }

    std::map<QString, QString> result;
    for (const auto& [id, reached] : sessions)
        if (reached.size() == 1)
            result.emplace(id, *reached.begin());
    return result;
}

std::vector<SharedMessage> callLines(const History& history, const QString& session) {
    const auto sessions = history.callSessions();
    std::vector<SharedMessage> lines;
    for (const auto& message : history.messages)
        if (const auto known = sessions.find(message->messageId);
            known != sessions.end() && known->second == session && message->author.role != u"system")
            lines.push_back(message);
    const auto isSpoken = [](const SharedMessage& message) { return bool(message->content.fragment); };
    const auto others = std::ranges::stable_partition(lines, isSpoken);
    std::ranges::stable_sort(lines.begin(), others.begin(), {},
                             [](const SharedMessage& message) { return message->content.fragment->startMs; });
    return lines;
}
